using HttpRecvData;
using OVMod.Data;
using OVMod.Network;
using OVMod.Template;

namespace OVMod;

/// <summary>The player's mails. Each holds up to four things, and is gone once they are taken.</summary>
public sealed partial class MailSystem : SystemSingleton<MailSystem>
{
    public const int MAIL_LIST_REQUEST_INTERVAL = 5;

    private readonly OrderedDictionary<string, MAIL_INFO> m_mailTable = [];
    private DateTime m_updateTime;

    /// <summary>How many mails the client knows of; it drives the badge.</summary>
    public uint Count { get; set; }

    public bool IsEmpty => Count == 0;

    /// <summary>The list has just come.</summary>
    public bool IsValidList => (UCTime.Now - m_updateTime).TotalSeconds < MAIL_LIST_REQUEST_INTERVAL;

    /// <summary>The server has sent another mail.</summary>
    public static void IncMailCount()
    {
        if (IsValidInstance)
            Instance!.Count++;
    }

    /// <summary>Those that expire first come first, those that never do come last.</summary>
    public List<MAIL_INFO> GetMailList() =>
        [.. m_mailTable.Values.OrderBy(mail => string.IsNullOrEmpty(mail.ExpireDate)).ThenBy(mail => mail.ExpireDate, StringComparer.Ordinal)];

    /// <summary>Brings the list up to date. Calls back in any case; after a failure the list is as it was.</summary>
    public bool UpdateMailList(Action? completed)
    {
        if (IsValidList || HttpNetworkManager.Instance?.ReqMailList(OnAnswer) != true)
            completed?.Invoke();
        return true;

        void OnAnswer(IRecv result)
        {
            if (result.isSuccess && result is SMailInfoRecv answer)
            {
                m_mailTable.Clear();
                foreach (var mail in answer.MailInfo ?? [])
                    m_mailTable[mail.MailId] = mail;
                m_updateTime = UCTime.Now;
                TellChange();
            }
            completed?.Invoke();
        }
    }

    /// <summary>Takes what is in the mails; the callback gets it, or none when nothing could be taken.</summary>
    public void ClaimMailList(List<MAIL_INFO> mails, Action<SAsset?>? completed)
    {
        if (mails.Count == 0 || HttpNetworkManager.Instance?.ReqMailDelete(mails.ConvertAll(mail => mail.MailId), OnAnswer) != true)
            completed?.Invoke(null);

        void OnAnswer(IRecv result)
        {
            if (!result.isSuccess || result is not SMailIdInfoRecv answer)
            {
                completed?.Invoke(null);
                return;
            }
            foreach (var removed in answer.MailInfo ?? [])
                m_mailTable.Remove(removed.MailId);
            TellChange();
            completed?.Invoke(answer.DataAsset);
        }
    }

    protected override void Reset()
    {
        base.Reset();
        m_mailTable.Clear();
        Count = 0;
        m_updateTime = default;
    }

    private void TellChange()
    {
        Count = (uint)m_mailTable.Count;
        Bus.Send(Message.NEWS_STATUS_UPDATED);
        Bus.Send(Message.MAIL_UPDATED_LIST);
    }
}

public static class PLMailExt
{
    /// <summary>
    /// What the mail is about. Its text may have a place for the mail's own word, or for the name of the first thing in it,
    /// and one for its amount.
    /// </summary>
    public static string GetSubject(this in MAIL_INFO mail) =>
        Fill(mail, string.IsNullOrEmpty(mail.Param) ? NameOf(mail.szArticleType1) : mail.Param);

    public static string GetMessage(this in MAIL_INFO mail) => Fill(mail, NameOf(mail.szArticleType1));

    /// <summary>What is in the mail, up to four things; a place may be empty.</summary>
    public static (string Article, uint Amount)[] Articles(this in MAIL_INFO mail) =>
    [
        (mail.szArticleType1, mail.ArticleValue1), (mail.szArticleType2, mail.ArticleValue2),
        (mail.szArticleType3, mail.ArticleValue3), (mail.szArticleType4, mail.ArticleValue4),
    ];

    private static string Fill(in MAIL_INFO mail, string word) =>
        Utils.SafeFormat(TextTable.Localization(mail.Message) ?? "", word, mail.ArticleValue1);

    private static string NameOf(string? article) => ArticleTable.Instance.Find(article) switch
    {
        { IsItem: true } item => item.Item?.Name ?? "[00FF00]INVALID ITEM[FFFFFF]",
        { IsCharacter: true } unit => unit.Character?.Name ?? "[00FF00]INVALID CHARACTER[FFFFFF]",
        _ => "",
    };
}
