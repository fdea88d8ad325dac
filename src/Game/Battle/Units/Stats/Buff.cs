namespace OVMod.Stats;

/// <summary>A running buff.</summary>
public sealed class Buff(Data.Buff refBuff)
{
    /// <summary>Seconds left.</summary>
    public float Remained { get; set; } = refBuff.Duration;

    public Data.Buff Reference { get; set; } = refBuff;

    /// <summary>The share of its time that is left; a buff without duration is about to end.</summary>
    public float RemainedPercentage => Reference.Duration == 0 ? 0 : Remained / Reference.Duration;

    public bool DecreaseTime(float time)
    {
        Remained -= time;
        return Remained > 0;
    }
}
