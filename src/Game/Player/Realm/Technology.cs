using OVMod.Data;

namespace OVMod.Instance;

/// <summary>One technology of a realm. Its experience is the number of supplies that the realm's members have donated.</summary>
public sealed class Technology
{
    private CRvRTechnology m_srcData;

    public Technology(CRvRTechnology srcData)
    {
        m_srcData = srcData;
        Update(srcData);
    }

    public string Id => m_srcData.refId;

    public uint Level => m_srcData.level;

    public uint Exp => m_srcData.exp;

    /// <summary>The rows of this level and of the next; null where there is none.</summary>
    public RealmTech? CurReference { get; private set; }

    public RealmTech? NextReference { get; private set; }

    public float ExpProgress
    {
        get
        {
            if (NextReference is null)
                return 1;
            // Unsigned on purpose: if Exp is below the start of the level, the difference wraps round and the progress is 1.
            var start = (uint)(CurReference?.DonationMaxCount ?? 0);
            var span = unchecked((uint)NextReference.DonationMaxCount - start);
            return span == 0 ? 1 : (float)Math.Min(unchecked(Exp - start), span) / span;
        }
    }

    public void Update(CRvRTechnology srcData)
    {
        m_srcData = srcData;
        CurReference = RealmTechTable.Instance.Find(Id, Level);
        NextReference = RealmTechTable.Instance.Find(Id, Level + 1);
    }

    /// <summary>The item that raises the technology.</summary>
    public Data.Item? GetSupplyItem() => ItemTable.Instance.Find((NextReference ?? CurReference)?.Donation);
}
