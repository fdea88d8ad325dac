namespace OVMod.Stats;

/// <summary>A buff that runs on a unit.</summary>
public sealed class Buff(Data.Buff refBuff)
{
    /// <summary>Seconds left.</summary>
    public float Remained { get; set; } = refBuff.Duration;

    public Data.Buff Reference { get; set; } = refBuff;

    /// <summary>The share of the duration that is left; always 0 for a buff without a duration.</summary>
    public float RemainedPercentage => Reference.Duration == 0 ? 0 : Remained / Reference.Duration;

    public bool DecreaseTime(float time)
    {
        Remained -= time;
        return Remained > 0;
    }
}
