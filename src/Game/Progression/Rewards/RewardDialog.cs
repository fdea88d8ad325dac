using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>
/// Shows received rewards one after another, and presents new units. When it closes, it shows a new player level and reports
/// progress before it runs the close callbacks.
/// </summary>
public class RewardDialog : Dialog
{
    private const int MostInRow = 10;
    private const float BetweenSlots = 0.2f;

    private Label? m_captionLabel;
    private Node? m_rewardPrefab, m_rewardPosition;

    /// <summary>Shown when nothing was received, because the server sends what finds no room by mail.</summary>
    private Node? m_mailGuide;

    /// <summary>Says the same below what was received, when the inventory is full and the rest may have gone there.</summary>
    private Node? m_restGuide;

    /// <summary>Tell where a package can be opened. Shown when one was received.</summary>
    private Node[] m_packageGuides = [];

    /// <summary>Presents the received units in place of <see cref="m_sheet"/>, which holds the dialog's usual contents.</summary>
    private RewardArrival? m_arrival;
    private Node? m_sheet, m_confirmButton;
    private readonly List<Instance.Character> m_units = [];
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
        m_sheet.Reveal(m_units.Count == 0);
        m_confirmButton.Reveal(m_units.Count == 0); // new units put it elsewhere
        m_mailGuide.Reveal(m_rewardTable.Count == 0);
        m_restGuide.Reveal(m_rewardTable.Count > 0 && PlayerManager.LocalPlayer is { } player && player.Inventory.Count >= player.ItemInvenSize);
        var hasPackage = m_rewardTable.Keys.Any(static id => ItemTable.Instance.Find(id) is { IsPackage: true });
        foreach (var guide in m_packageGuides)
            guide.SetActive(hasPackage);
    }

    public void AddAssetReward(EPOINT_TYPE type, uint value) => Add(type.ToString(), value);

    public void AddTicketReward(ETICKET_TYPE type, uint value) => Add(type.ToString(), value);

    public void AddItemReward(string refId, uint value) => Add(refId, value);

    public void AddCharacterReward(in SUnitInfo unit)
    {
        Add(unit.UnitInfo.UnitRefId, 1);
        if (PlayerManager.LocalPlayer?.CharacterInventory.Find(unit.UnitInfo.Idx) is { } owned)
            m_units.Add(owned);
    }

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
        if (m_units.Count > 0 && m_arrival.Alive())
        {
            m_rewardPosition = m_arrival.RewardPosition;
            m_arrival.Present(m_units);
        }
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
        var isNamed = true;
        if (m_units.Count > 0 && m_arrival.Alive())
        {
            isNamed = m_arrival.MakeRoom(Math.Min(m_rewardTable.Count, MostInRow), m_slotWidth);
            m_confirmButton.Reveal(true);
            if (m_confirmButton.OrNull()?.Get<Widget>() is { } button)
                (button.Right, button.Bottom) = (m_arrival.ConfirmPosition.Right, m_arrival.ConfirmPosition.Bottom);
        }
        if (!m_rewardPrefab.Alive())
            yield break;
        for (var i = 0; i < m_rewardTable.Count; i++)
        {
            var (id, pack) = m_rewardTable.GetAt(i);
            int count = m_rewardTable.Count, columns = Math.Min(count, MostInRow), rows = (count + MostInRow - 1) / MostInRow;
            var slot = m_rewardPrefab.Clone(m_rewardPosition.OrNull() ?? m_rewardPrefab.Parent);
            slot.SetActive(true);
            slot.Get<ArticleInfo>()?.SetArticle(id, pack.count);
            if (!isNamed)
                slot.Find("Name").Reveal(false);
            slot.Position = new Vector3(
                (i % MostInRow - (columns - 1) / 2f) * m_slotWidth, ((rows - 1) / 2f - i / MostInRow) * m_slotHeight, 0);
            slot.Jump();
            slot.Scale = new Vector3(2);
            OVTransform.ScaleTo(slot, Vector3.One, 0.25f, "easeOutBack");
            yield return Wait.RealSeconds(BetweenSlots);
        }
    }
}
