namespace OVMod.Instance;

/// <summary>How well the player has done on one stage. A time of 0 means not cleared.</summary>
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
