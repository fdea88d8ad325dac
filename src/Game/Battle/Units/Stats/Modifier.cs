namespace OVMod.Stats;

/// <summary>A change of one stat for so many seconds; a duration of 0 is permanent.</summary>
public sealed class Modifier(string name, Type statType, Modifier.Operation opType, float amount, float duration)
{
    public enum Operation
    {
        /// <summary>Adds the amount to the value.</summary>
        ADDITIVE = 0,

        /// <summary>Adds that percentage of the base value.</summary>
        PERCENTAGE = 1,
    }

    public readonly string m_name = name;
    public readonly Type m_statType = statType;
    public readonly Operation m_opType = opType;
    public readonly float m_amount = amount;
    public float m_duration = duration;
}
