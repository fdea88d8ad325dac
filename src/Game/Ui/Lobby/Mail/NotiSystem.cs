using OVMod.Template;

namespace OVMod;

/// <summary>The operators' notices, each with one article to take. The server does not send any yet.</summary>
public sealed class NotiSystem : SystemSingleton<NotiSystem>
{
    private const int REQUEST_INTERVAL = 60;

    private readonly OrderedDictionary<string, CNotice> m_notiTable = [];
    private DateTime m_updateTime;

    /// <summary>The number of notices, for the badge.</summary>
    public uint Count { get; set; }

    public bool IsEmpty => Count == 0;

    public bool IsValidList => (UCTime.Now - m_updateTime).TotalSeconds < REQUEST_INTERVAL;

    /// <summary>The notices: first those whose article has not been taken, and among them those that expire first.</summary>
    public List<CNotice> GetList() =>
    [
        .. m_notiTable.Values.OrderBy(notice => notice.isRewarded)
            .ThenBy(notice => string.IsNullOrEmpty(notice.expireDate)).ThenBy(notice => notice.expireDate, StringComparer.Ordinal),
    ];

    /// <summary>Replaces the notices.</summary>
    public void SetList(IEnumerable<CNotice> notices)
    {
        m_notiTable.Clear();
        foreach (var notice in notices)
            m_notiTable[notice.noticeId] = notice;
        Count = (uint)m_notiTable.Count;
        m_updateTime = UCTime.Now;
        Bus.Send(Message.SERVICE_NOTI_UPDATED);
        Bus.Send(Message.NEWS_STATUS_UPDATED);
    }

    /// <summary>Always reports that nothing was taken, because there is no request to take a notice's article.</summary>
    public void Claim(CNotice notice, Action<SAsset?>? completed) => completed?.Invoke(null);

    public bool UpdateList(Action? completed)
    {
        completed?.Invoke();
        return true;
    }

    protected override void Reset()
    {
        base.Reset();
        m_notiTable.Clear();
        Count = 0;
        m_updateTime = default;
    }
}
