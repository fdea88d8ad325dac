namespace OVMod.Instance;

/// <summary>The player's best result on a stage. A play time of 0 means that the stage is not cleared.</summary>
public sealed class PlayRecord
{
    public PlayRecord()
    {
    }

    public PlayRecord(string id, uint playTime, uint badge)
    {
        Id = id;
        PlayTime = playTime;
        Badge = badge;
    }

    public PlayRecord(in PVERECORD_INFO src) : this(src.RefId, src.PlayTime, src.Grade)
    {
    }

    public string Id { get; } = "";

    public uint PlayTime { get; private set; }

    public uint Badge { get; private set; }

    public void UpdatePlayTime(uint playTime) => PlayTime = playTime;

    public void UpdateBadge(uint badge) => Badge = badge;
}
