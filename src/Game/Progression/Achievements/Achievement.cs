using OVMod.Data;

namespace OVMod.Ach;

/// <summary>One of the player's achievements: its progress, and the table row with its goal.</summary>
public sealed class Achievement
{
    /// <summary>The progress that the server has sent or was last told.</summary>
    private uint m_reportedPoint;

    public Achievement(in ACHIEVE_INFO info) : this(info.RefId)
    {
        Type = (EACHIEVEMENT_TYPE)info.Type;
        Update(info);
    }

    public Achievement(string id)
    {
        Id = id;
        Type = EACHIEVEMENT_TYPE.ACH_TYPE_NORMAL;
        Reference = AchievementTable.Instance.Find(id);
    }

    public string Id { get; }

    public EACHIEVEMENT_TYPE Type { get; }

    public uint Point { get; private set; }

    public EACHIEVEMENT_STATUS Status { get; set; }

    public Data.Achievement? Reference { get; }

    /// <summary>True when the progress has changed since the server sent it.</summary>
    public bool IsUpdated { get; private set; }

    public uint MaxPoint => Reference?.Point ?? 0;

    public bool IsOnGoing => Status == EACHIEVEMENT_STATUS.OnGoing;

    public bool IsCompletion => Status == EACHIEVEMENT_STATUS.Completion;

    public bool IsRewarded => Status == EACHIEVEMENT_STATUS.Rewarded;

    /// <summary>What was counted since the last report was sent. No answer from before the next one contains it.</summary>
    public uint Unreported => Point - Math.Min(Point, m_reportedPoint);

    public float Progress => MaxPoint == 0 ? 0 : (float)Point / MaxPoint;

    /// <summary>Takes over the server's record and adds what was counted while the report was under way.</summary>
    public void Update(in ACHIEVE_INFO info)
    {
        var countedSince = Unreported;
        (Point, Status, m_reportedPoint) = (info.Point, (EACHIEVEMENT_STATUS)info.Status, info.Point);
        if (IsOnGoing)
            AddPoint(countedSince);
    }

    public void MarkReported() => m_reportedPoint = Point;

    /// <summary>Sets the progress. Returns false when that changes nothing.</summary>
    public bool SetPoint(uint newPoint)
    {
        if (newPoint == Point)
            return false;
        Point = Math.Min(newPoint, MaxPoint);
        return IsUpdated = true;
    }

    public bool AddPoint(uint points) => SetPoint((uint)Math.Min(uint.MaxValue, (ulong)Point + points));
}
