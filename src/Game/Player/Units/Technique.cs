namespace OVMod.Instance;

/// <summary>A technique that a unit has through a worn item, with its own cool-down.</summary>
public sealed class Technique(Data.Technique reference, float coolTime)
{
    public Data.Technique Reference { get; } = reference;

    public float CoolTime { get; set; } = coolTime;

    /// <summary>The game time at which its last use ended; 0 when it is ready.</summary>
    public float ActivatedTime { get; set; }

    public void Reset() => ActivatedTime = 0;
}
