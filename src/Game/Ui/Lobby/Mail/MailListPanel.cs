using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Lists the mails. The one that expires first is on top.</summary>
public class MailListPanel : Panel
{
    private Label? m_countLabel, m_claimAllLabel;
    private ScrollView? m_scrollView;
    private OVUIWrapContent? m_wrapContent;
    private Node? m_emptyGuide, m_failedGuide;
    private Button? m_claimAllButton;
    private List<MAIL_INFO> m_mailList = [];

    public void UpdateList()
    {
        var mails = MailSystem.Instance?.GetMailList() ?? [];
        var isSame = mails.Count > 0 && mails.Select(mail => mail.MailId).SequenceEqual(m_mailList.Select(mail => mail.MailId));
        m_mailList = mails;
        if (isSame)
            m_wrapContent.OrNull()?.Refresh(); // the player may have scrolled it
        else
        {
            m_wrapContent.OrNull()?.Show(m_mailList.Count, OnInitializeItem);
            m_scrollView.OrNull()?.ResetPosition();
        }
        m_emptyGuide.Reveal(m_mailList.Count == 0);
        m_failedGuide.Reveal(false);
        m_claimAllButton.Allow(m_mailList.Count > 0);
        m_claimAllLabel.Print(m_mailList.Count > Configure.MAX_MAIL_CLAIM
            ? TextTable.Format("MAIL_TAKE_SOME", Configure.MAX_MAIL_CLAIM)
            : TextTable.Localization("MAIL_TAKE_ALL"));
        UpdateMailCount();
    }

    /// <summary>
    /// Called when the list could not be loaded. Mails that are known stay; without any, the panel tells of the failure
    /// instead of an empty inbox.
    /// </summary>
    public void ShowFailure()
    {
        UpdateList();
        m_emptyGuide.Reveal(false);
        m_failedGuide.Reveal(m_mailList.Count == 0);
    }

    /// <summary>Once a mail is announced, the panel no longer says that there is none, although the list does not have it yet.</summary>
    public void UpdateMailCount()
    {
        var count = MailSystem.Instance?.Count ?? 0;
        m_countLabel.PrintNumber(count);
        if (count > 0)
            m_emptyGuide.Reveal(false);
    }

    public void OnInitializeItem(Node row, int index) => row.Get<MailInfo>()?.SetData(m_mailList[index]);

    /// <summary>Takes one mail's articles. The argument is the pressed button or another node in the mail's row.</summary>
    public void OnClaim(object? pressed)
    {
        if ((pressed as Node)?.GetAbove<MailInfo>() is { Mail: { } mail })
            RequestClaimMailList([mail]);
    }

    public void OnClaimAll() => RequestClaimMailList(m_mailList.GetRange(0, Math.Min(m_mailList.Count, Configure.MAX_MAIL_CLAIM)));

    public void RequestClaimMailList(List<MAIL_INFO> mails)
    {
        if (mails.Count == 0 || !CheckFreeSpace(mails))
            return;
        MailSystem.Instance?.ClaimMailList(mails, reward =>
        {
            this.OrNull()?.UpdateList();
            // Others may have come while the page was open.
            ServerCall.Quietly(() => MailSystem.Instance?.UpdateMailList(() => this.OrNull()?.UpdateList(), () => this.OrNull()?.ShowFailure()));
            if (reward is { } received)
                RewardDialog.Open(TextTable.Localization("MAIL_CLAIM_REWARD"), received);
        });
    }

    public static bool CheckFreeSpace(List<MAIL_INFO> mails) => FreeSpace.Check(mails.SelectMany(mail => mail.Articles()));
}
