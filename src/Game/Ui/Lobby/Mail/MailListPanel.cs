using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The mails, the soonest to expire first.</summary>
public class MailListPanel : Panel
{
    private Label? m_countLabel;
    private ScrollView? m_scrollView;
    private OVUIWrapContent? m_wrapContent;
    private Node? m_emptyGuide;
    private Button? m_claimAllButton;
    private List<MAIL_INFO> m_mailList = [];

    public void UpdateList()
    {
        m_mailList = MailSystem.Instance?.GetMailList() ?? [];
        m_wrapContent.OrNull()?.Show(m_mailList.Count, (row, number) => row.Get<MailInfo>()?.SetData(m_mailList[number]));
        m_scrollView.OrNull()?.ResetPosition();
        m_emptyGuide.Reveal(m_mailList.Count == 0);
        if (m_claimAllButton.Alive())
            m_claimAllButton.Enabled = m_mailList.Count > 0;
        UpdateMailCount();
    }

    public void UpdateMailCount()
    {
        if (m_countLabel.Alive())
            m_countLabel.Text = Utils.Format("{0:n0}", MailSystem.Instance?.Count ?? 0);
    }

    /// <summary>The argument is the button of a row, or something else in it.</summary>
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
            if (this.Alive())
                UpdateList();
            if (reward is { } received)
                RewardDialog.Open(TextTable.Localization("MAIL_CLAIM_REWARD"), received);
        });
    }

    public static bool CheckFreeSpace(List<MAIL_INFO> mails) => FreeSpace.Check(mails.SelectMany(mail => mail.Articles()));
}
