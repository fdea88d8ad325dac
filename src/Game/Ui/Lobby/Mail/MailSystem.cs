using HttpRecvData;
using OVMod.Network;
using OVMod.Template;
using OVMod.UI;

namespace OVMod;

/// <summary>The player's mails. Each holds up to four articles, and is deleted when they are taken.</summary>
public sealed class MailSystem : SystemSingleton<MailSystem>
{
    public const int MAIL_LIST_REQUEST_INTERVAL = 5;

    private readonly OrderedDictionary<string, MAIL_INFO> m_mailTable = [];
    private DateTime m_updateTime;

    /// <summary>The number of mails, for the badge. It can be ahead of the loaded list.</summary>
    public uint Count { get; set; }

    public bool IsEmpty => Count == 0;

    /// <summary>Whether the list was loaded within the last seconds, so that it need not be loaded again.</summary>
    public bool IsValidList => (UCTime.Now - m_updateTime).TotalSeconds < MAIL_LIST_REQUEST_INTERVAL;

    /// <summary>Called when the server announces a new mail. The loaded list does not have it, and so is out of date.</summary>
    public static void IncMailCount()
    {
        if (!IsValidInstance)
            return;
        Instance!.Count++;
        Instance.m_updateTime = default;
    }

    /// <summary>The mails in the order in which they expire. Those that never expire come last.</summary>
    public List<MAIL_INFO> GetMailList() =>
        [.. m_mailTable.Values.OrderBy(mail => string.IsNullOrEmpty(mail.ExpireDate)).ThenBy(mail => mail.ExpireDate, StringComparer.Ordinal)];

    /// <summary>
    /// Loads the list, unless that has just been done. After a refusal, <paramref name="failed"/> is called and the player
    /// is told; without <paramref name="failed"/>, <paramref name="completed"/> is called in any case.
    /// </summary>
    public bool UpdateMailList(Action? completed, Action? failed = null)
    {
        uint known = 0;
        if (IsValidList)
            completed?.Invoke();
        else
            ServerCall.Load<SMailInfoRecv>(Ask, OnAnswer, failed ?? completed, failed is null ? null : "LIST_REFUSED");
        return true;

        bool Ask(HttpNetworkManager http, ReceiveCallback answer)
        {
            known = Count;
            return http.ReqMailList(answer);
        }

        void OnAnswer(SMailInfoRecv answer)
        {
            if (Count > known) // a mail was announced meanwhile, which this list may lack
            {
                UpdateMailList(completed, failed);
                return;
            }
            m_mailTable.Clear();
            foreach (var mail in answer.MailInfo ?? [])
                m_mailTable[mail.MailId] = mail;
            m_updateTime = UCTime.Now;
            Count = (uint)m_mailTable.Count;
            TellChange();
            completed?.Invoke();
        }
    }

    /// <summary>Takes the articles of the mails. The callback gets them, or null if the server refused.</summary>
    public void ClaimMailList(List<MAIL_INFO> mails, Action<SAsset?>? completed)
    {
        ServerCall.Send<SMailIdInfoRecv>(
            (http, answer) => mails.Count > 0 && http.ReqMailDelete(mails.ConvertAll(mail => mail.MailId), answer), OnAnswer, OnRefusal, "MAIL_REFUSED");

        void OnAnswer(SMailIdInfoRecv answer)
        {
            foreach (var removed in answer.MailInfo ?? [])
                if (m_mailTable.Remove(removed.MailId))
                    Count--; // mails that are announced but not listed still wait
            TellChange();
            completed?.Invoke(answer.DataAsset);
        }

        void OnRefusal()
        {
            m_updateTime = default; // the list is out of date
            completed?.Invoke(null);
        }
    }

    protected override void Reset()
    {
        base.Reset();
        m_mailTable.Clear();
        Count = 0;
        m_updateTime = default;
    }

    private static void TellChange()
    {
        Bus.Send(Message.NEWS_STATUS_UPDATED);
        Bus.Send(Message.MAIL_UPDATED_LIST);
    }
}
