/*
 * Draws one achievement from two sources: the table row, which gives texts, goal and reward, and
 * the player's own counter, which gives progress and status. SetAchievement stores the row and the
 * callbacks, then calls UpdateInfo, which also runs on each ACHIEVEMENTS_UPDATED message.
 * UpdateInfo fetches the counter anew and passes the work to the Show methods. A claim goes out
 * through the callback; the row itself changes no achievement.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A row in a list of achievements: the task, its progress and its reward.</summary>
public class AchievementInfo : Component
{
    public delegate bool delegateSelectionCheck(Data.Achievement row);

    /// <summary>The text that replaces title and description of a locked achievement.</summary>
    private string m_unknownTag = "";
    private Sprite? m_iconSprite;
    private Label? m_labelTitle, m_labelDesc;
    private OVUILabelTypingHelper? m_descTypingLabel;
    private Button? m_claimButton, m_startButton;
    private ArticleInfo? m_rewardInfo;
    private ProgressBar? m_sliderProgress;
    private Label? m_labelProgress, m_labelMaxPoint, m_labelExp;
    /// <summary>
    /// Chooses the form of the progress text: 250 of 1000 points appear as a percentage of 25 or as
    /// two numbers.
    /// </summary>
    private bool m_usingPercentage;
    private Node? m_unknownCover, m_readyToClaim, m_claimCompleted, m_selectedMark;
    private Article? m_article;
    private Action<Ach.Achievement?>? m_claimCallback;
    private delegateSelectionCheck? m_selectionCheckCallback;

    public Data.Achievement? Reference { get; private set; }

    /// <summary>
    /// Null while the player has no counter for the row; the drawing code then treats the progress
    /// as 0.
    /// </summary>
    public Ach.Achievement? Instance { get; private set; }

    public string AchievementId => Reference?.Id ?? "";

    public void SetAchievement(Data.Achievement? row, Action<Ach.Achievement?>? claimCallback = null, delegateSelectionCheck? selectionCheckCallback = null)
    {
        (Reference, m_claimCallback, m_selectionCheckCallback) = (row, claimCallback, selectionCheckCallback);
        m_article = row is null ? null : ArticleTable.Instance.Find(row.RewardType);
        UpdateInfo();
    }

    public virtual void UpdateInfo()
    {
        Instance = Reference is null ? null : AchievementManager.Counters?.GetAchievement(Reference.Id);
        if (Reference is not { } row)
        {
            // Without a row, only the typing label is reset; the other widgets are not touched.
            m_descTypingLabel.OrNull()?.ResetText(false);
            return;
        }
        var isOpened = AchievementManager.Counters?.IsOpened(row) ?? false;
        // A locked row shows its real texts if no replacement tag is set, though the cover below
        // still depends on isOpened alone.
        ShowTexts(row, isOpened || m_unknownTag.Length == 0);
        ShowProgress(row);
        ShowButtons(row);
        m_readyToClaim.Reveal(Instance is { IsCompletion: true });
        m_claimCompleted.Reveal(Instance is { IsRewarded: true });
        UpdateSelection();
        UpdateRewardInfo(isOpened);
        m_unknownCover.Reveal(!isOpened);
        IconTable.SetIconToUISprite(m_iconSprite, "ACHIEVEMENTS", row.Icon);
    }

    /// <summary>
    /// The mark needs both a counter and a callback; if either is missing, it is hidden.
    /// </summary>
    public void UpdateSelection() =>
        m_selectedMark.Reveal(Instance?.Reference is { } row && m_selectionCheckCallback?.Invoke(row) == true);

    public void UpdateRewardInfo(bool isOpened)
    {
        // A negative reward is raised to 0 first, since casting -1 to uint would give 4294967295.
        if (m_article is not null && Reference is { } row)
            m_rewardInfo.OrNull()?.SetArticle(m_article, (uint)Math.Max(0, row.RewardValue));
    }

    /// <summary>Disables the claim button until the row is next drawn.</summary>
    public void OnClaim()
    {
        // Disabled before the callback runs, so that a second press cannot send the same claim.
        // ShowButtons enables it again if the achievement is still complete.
        m_claimButton.Allow(false);
        m_claimCallback?.Invoke(Instance);
    }

    protected override void OnCreate() => Bus.Listen(Message.ACHIEVEMENTS_UPDATED, UpdateInfo);

    private void ShowTexts(Data.Achievement row, bool isKnown)
    {
        // A tag of "SECRET" would look up "SECRET_TITLE" here and "SECRET_DESC" below.
        var title = isKnown ? row.Name : TextTable.Localization(m_unknownTag + "_TITLE");
        // The step is added to a replaced title too; step 0 adds nothing.
        if (row.Step > 0)
            title += " : " + TextTable.Format("ACHIEVEMENTS_STEP", row.Step);
        m_labelTitle.Print(title);
        var text = isKnown ? row.Comment ?? "" : TextTable.Localization(m_unknownTag + "_DESC");
        // Diary entries get a coloured line with their id above the text, whether locked or not.
        if (row.Category == "DIARY")
            text = Utils.Format("[00FF00]{0}[FFFFFF]\n\n{1}", TextTable.Localization("DIARY_CODE") + " : " + row.Id, text);
        m_labelDesc.Print(text);
        m_descTypingLabel.OrNull()?.StartTyping(text);
    }

    private void ShowProgress(Data.Achievement row)
    {
        m_labelMaxPoint.Print(Utils.Format("{0:n0}", row.Point));
        m_sliderProgress.Fill(Instance?.Progress ?? 0);
        // The goal comes from the row, so it can be shown even without a counter, as in "0 /
        // 1,000".
        m_labelProgress.Print(Instance is { } own
            ? m_usingPercentage ? Utils.Format("{0:P}", own.Progress) : Utils.Format("{0:n0} / {1:n0}", own.Point, row.Point)
            : m_usingPercentage ? "0%" : Utils.Format("0 / {0:n0}", row.Point));
        m_labelExp.PrintOrHide(row.Exp > 0 ? Utils.Format("{0:n0}", row.Exp) : "");
    }

    private void ShowButtons(Data.Achievement row)
    {
        var isCompleted = Instance is { IsCompletion: true };
        // A missing counter does not hide the start button; a row without a Function does.
        m_startButton.Reveal(!isCompleted && Instance is not { IsRewarded: true } && row.Function.Length > 0);
        if (!m_claimButton.Alive())
            return;
        m_claimButton.Enabled = isCompleted;
        // A completed achievement shows the button enabled. An ongoing one shows it disabled, and
        // only if there is no live start button; a rewarded one hides it.
        m_claimButton.Node.SetActive(isCompleted || (Instance is { IsOnGoing: true } && !m_startButton.Alive()));
    }
}
