namespace OVMod.Instance;

/// <summary>A technique that a unit has from a worn item. It keeps its cool time from one battle to the next.</summary>
public sealed class Technique(Data.Technique reference, float coolTime)
{
    public Data.Technique Reference { get; } = reference;

    public float CoolTime { get; set; } = coolTime;

    /// <summary>Game time of the last end of use; 0 is ready.</summary>
    public float ActivatedTime { get; set; }

    public void Reset() => ActivatedTime = 0;
}
