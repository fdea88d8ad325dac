namespace OVMod.Stats;

/// <summary>A change of one stat for a while, or for good when its duration is 0.</summary>
public sealed class Modifier(string name, Type statType, Modifier.Operation opType, float amount, float duration)
{
    public enum Operation
    {
        /// <summary>Adds the amount.</summary>
        ADDITIVE = 0,

        /// <summary>Adds the amount as per cent of the base value.</summary>
        PERCENTAGE = 1,
    }

    public readonly string m_name = name;
    public readonly Type m_statType = statType;
    public readonly Operation m_opType = opType;
    public readonly float m_amount = amount;
    public float m_duration = duration;
}
