using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>
/// Shows received rewards one after another. When it closes, it shows a new player level and reports progress before it
/// runs the close callbacks.
/// </summary>
public class RewardDialog : Dialog
{
    private const int MostInRow = 10;
    private const float BetweenSlots = 0.2f;

    private Label? m_captionLabel;
    private Node? m_rewardPrefab, m_rewardPosition;

    /// <summary>Shown when nothing was received, because the server sends what finds no room by mail.</summary>
    private Node? m_mailGuide;
    private float m_slotWidth = 140, m_slotHeight = 160;
    private readonly OrderedDictionary<string, CPack> m_rewardTable = [];

    public static RewardDialog? Open(string message, in SAsset rewards)
    {
        var dialog = DialogManager.Open<RewardDialog>("REWARD_DIALOG");
        dialog?.SetRewards(message, rewards);
        return dialog;
    }

    public void SetRewards(string caption, in SAsset rewards)
    {
        SetCaption(caption);
        m_captionLabel.Print(caption);
        foreach (var (type, value) in rewards.AddPointInfo ?? [])
            AddAssetReward((EPOINT_TYPE)type, (uint)value);
        foreach (var (type, value) in rewards.AddTicketInfo ?? [])
            AddTicketReward((ETICKET_TYPE)type, (uint)value);
        foreach (var (item, value) in rewards.AddItemInfo ?? [])
            AddItemReward(item, (uint)value);
        foreach (var unit in rewards.SetUnitInfo ?? [])
            if (unit.UnitInfo.Lev != 0)
                AddCharacterReward(unit);
        foreach (var decal in rewards.SetDecalInfo ?? [])
            AddDecalReward(decal.RefId);
        m_mailGuide.Reveal(m_rewardTable.Count == 0);
    }

    public void AddAssetReward(EPOINT_TYPE type, uint value) => Add(type.ToString(), value);

    public void AddTicketReward(ETICKET_TYPE type, uint value) => Add(type.ToString(), value);

    public void AddItemReward(string refId, uint value) => Add(refId, value);

    public void AddCharacterReward(in SUnitInfo unit) => Add(unit.UnitInfo.UnitRefId, 1);

    public void AddDecalReward(string decal) => Add(decal, 1);

    /// <summary>The entry of an article, which is added with a count of 0 if it is missing.</summary>
    public CPack GetStoredPack(string id)
    {
        if (!m_rewardTable.TryGetValue(id, out var pack))
            m_rewardTable.Add(id, pack = new CPack { id = id });
        return pack;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_rewardPrefab.Reveal(false);
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        Run(ShowRewards());
    }

    protected override void OnClosed()
    {
        if (PlayerManager.LocalPlayer?.IsLevelUp == true && DialogManager.Open("LEVEL_UP_NOTI_DIALOG") is { } levelUp)
            levelUp.AddCloseCallback(Report);
        else
            Report();

        void Report()
        {
            if (AchievementManager.Counters is { } achievements)
                achievements.VerifyAchievements(base.OnClosed, true);
            else
                base.OnClosed();
        }
    }

    private void Add(string id, uint value) => GetStoredPack(id).count += value;

    private IEnumerator<Wait> ShowRewards()
    {
        yield return Wait.RealSeconds(BetweenSlots);
        if (!m_rewardPrefab.Alive())
            yield break;
        for (var i = 0; i < m_rewardTable.Count; i++)
        {
            var (id, pack) = m_rewardTable.GetAt(i);
            int count = m_rewardTable.Count, columns = Math.Min(count, MostInRow), rows = (count + MostInRow - 1) / MostInRow;
            var slot = m_rewardPrefab.Clone(m_rewardPosition.OrNull() ?? m_rewardPrefab.Parent);
            slot.SetActive(true);
            slot.Get<ArticleInfo>()?.SetArticle(id, pack.count);
            slot.Position = new Vector3(
                (i % MostInRow - (columns - 1) / 2f) * m_slotWidth, ((rows - 1) / 2f - i / MostInRow) * m_slotHeight, 0);
            slot.Jump();
            slot.Scale = new Vector3(2);
            OVTransform.ScaleTo(slot, Vector3.One, 0.25f, "easeOutBack");
            yield return Wait.RealSeconds(BetweenSlots);
        }
    }
}
