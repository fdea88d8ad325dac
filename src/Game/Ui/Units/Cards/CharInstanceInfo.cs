using System.Globalization;
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The card of a unit that the player or another player owns.</summary>
public class CharInstanceInfo : CharInfo
{
    private const float LowDurability = 0.4f;

    private static readonly string[] s_mainPlaces = ["WEAPON", "BACKPACK", "CORE"];

    private Label? m_labelLevel, m_labelUpgrade, m_labelExp;

    /// <summary>The words beside the level and the experience. A unit without levels has none of them.</summary>
    private Node[] m_levelWords = [];

    /// <summary>How the unit has turned out, for example sturdy.</summary>
    private Label? m_labelVariant;
    private ProgressBar? m_sliderExp;
    private Node? m_newInstanceMark, m_setInfoBtn;

    /// <summary>The badge of a unit that is in a team or on a battleship. Its colour tells which.</summary>
    private Sprite? m_spriteStatus;

    /// <summary>The badge's text: the number of the team, or that the unit is in a crew.</summary>
    private Label? m_labelStatus;

    private Sprite? m_spriteExplorer, m_attributeIcon, m_durabilityIndicator;
    private ProgressBar? m_durabilitySlider;
    private Label? m_durabilityValue, m_durabilityLabel, m_repairTimeLabel;

    /// <summary>Shown while the unit's durability is below its maximum.</summary>
    private Node? m_wornObject;

    /// <summary>
    /// Marks that the player can pay for the unit's next upgrade, for its promotion, or for either of these on the unit or
    /// an item that it wears.
    /// </summary>
    private Node? m_upgrableObject, m_promotableObject, m_reproducibleObject;
    private int m_storedDurability, m_storedDurSeconds;
    private bool m_isMending;

    public Instance.Character? Instance { get; private set; }

    protected override bool ShowsRowStats => Instance is null;

    protected override CharacterSkin? Skin => Instance?.Skin;

    public void SetCharacter(Instance.Character? unit)
    {
        Instance = unit;
        unit?.UpdateReference();
        SetCharacter(unit?.Reference);
        if (Get<ExplorerInfo>() is not { } explorer)
            return;
        explorer.SetCharacter(unit);
        explorer.Enabled = unit is { IsExploring: true };
    }

    public void CopyFrom(CharInstanceInfo source) => SetCharacter(source.Instance);

    public override void UpdateStatus()
    {
        base.UpdateStatus();
        var unit = Instance;
        m_newInstanceMark.Reveal(unit is { IsNew: true });
        m_spriteExplorer.Reveal(unit is { IsExploring: true });
        m_setInfoBtn.Reveal(unit?.Reference?.SetInfo is not null);
        m_labelLevel.Reveal(unit is { IsNoLevel: false });
        m_labelExp.Reveal(unit is { IsNoLevel: false });
        m_sliderExp.Reveal(unit is { IsNoLevel: false });
        foreach (var words in m_levelWords)
            words.SetActive(unit is { IsNoLevel: false });
        if (Get<CharDragHelper>() is { } drag)
            drag.Enabled = unit is not null;
        SetUpgrade(unit?.Upgrade ?? 0);
        m_labelVariant.PrintOrHide(unit?.VariantName);
        UpdateBadge();
        UpdateDurability(true);
        OnUpdateReprocucibleMark();
        UpdateAttribute();
        if (unit is null)
            return;
        SetLevel(unit.Level);
        SetExp(unit.GetExpRate());
    }

    public void SetLevel(uint level) => m_labelLevel.Print(level.ToString(CultureInfo.InvariantCulture));

    public void SetExp(float rate)
    {
        m_labelExp.Print(Utils.Format("{0:f2}", rate * 100));
        m_sliderExp.Fill(rate);
    }

    public void SetUpgrade(uint upgrade) => m_labelUpgrade.PrintOrHide(upgrade > 0 ? Utils.Format("+{0}", upgrade) : null);

    public void OnRepair()
    {
        if (Instance is not { } unit)
            return;
        if (unit.DurabilityCharger.Percentage >= 1)
            DialogManager.Notice("NO_REPAIRS_REQUIRED");
        else
            DialogManager.Open<RepairUnitDialog>("REPAIR_UNIT_DIALOG")?.SetCharacter(unit);
    }

    public void OnDurabilityTip() => Prompt.Tip(TextTable.Localization("CHARACTER_DURABILITY_TIP"));

    public static bool IsUpgradeable(Instance.Character unit) => PlayerManager.LocalPlayer is { } player && HasUpgradeMaterials(player, unit);

    public static bool IsPromotable(Instance.Character unit) =>
        PlayerManager.LocalPlayer is { } player && unit.Upgrade >= unit.MaxUpgradeStep && HasPromoteMaterials(player, unit);

    public static bool HasUpgradeMaterials(Instance.LocalPlayer player, Instance.Character unit) => Recipes.CanPay(player, UpgradeTable.Instance.Find(unit, unit.Upgrade));

    public static bool HasPromoteMaterials(Instance.LocalPlayer player, Instance.Character unit) =>
        Recipes.CanPay(player, PromotionTable.Instance.Find(unit.Reference?.PromotionRef));

    /// <summary>
    /// Whether the player can pay for an upgrade or a promotion of the unit or of something in its main places. It may still
    /// be locked: <see cref="Recipes.CanGrow"/> says what can be done now.
    /// </summary>
    public static bool IsReproducible(Instance.Character unit) =>
        IsUpgradeable(unit) || IsPromotable(unit) || Array.Exists(s_mainPlaces, place => IsReproducible(unit.GetEquippedItem(place)));

    public static bool IsReproducible(Instance.Item? item) => item is not null && PlayerManager.LocalPlayer is { } player
        && (ItemInstanceInfo.HasUpgradeMaterials(player, item) || item.Upgrade >= item.MaxUpgradeStep && ItemInstanceInfo.HasPromoteMaterials(player, item));

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.UPDATE_ITEM_LIST, OnUpdateReprocucibleMark);
        Bus.Listen(Message.UPDATE_ASSETS, OnUpdateReprocucibleMark);
        Bus.Listen(Message.UPDATE_CHARACTER_EQUIPMENTS, UpdateStatus);
        Bus.Listen(Message.UPDATE_CHARACTER_STATUS, UpdateStatus);
        Bus.Listen(Message.UPDATE_NEW_INSTANCE_MARK, UpdateNewMark);
        Bus.Listen<string>(Message.UPDATE_CHARACTER_SKIN, OnUpdateSkin);
        Bus.Listen(Message.UPDATE_CHARACTER_REFERECNE, OnUpdateReference);
    }

    protected override void OnUpdate()
    {
        if (m_isMending && Instance is { IsInAction: false })
            UpdateDurability(false);
    }

    private void UpdateBadge()
    {
        if (!m_spriteStatus.Alive())
            return;
        var isActive = Instance?.Team is { } team && team == PlayerManager.LocalPlayer?.ActiveTeam;
        m_spriteStatus.Node.SetActive(Instance is { IsAssignedTeam: true } or { isShip: true });
        m_labelStatus.Print(Instance?.Team is { } own ? TextTable.Format("UNIT_IN_TEAM", own.Index + 1) : TextTable.Localization("UNIT_IN_CREW"));
        m_spriteStatus.Color = (isActive, Instance?.isShip) switch
        {
            (true, true) => new Color(1, 0, 0),
            (true, _) => Color.White,
            (_, true) => new Color(0, 1, 0),
            _ => new Color(0.5f, 0.5f, 0.5f),
        };
    }

    /// <summary>Shows the durability, which refills with time. Unless forced, the clock is redrawn once a second and the rest once a point.</summary>
    private void UpdateDurability(bool force)
    {
        var charger = Instance?.DurabilityCharger;
        var left = charger?.Percentage ?? 1;
        var (points, seconds) = ((int)(charger?.Current ?? 0), charger?.RemainedSeconds ?? 0);
        m_isMending = left < 1;
        if (!m_isMending)
            m_repairTimeLabel.Print("");
        else if (force || seconds != m_storedDurSeconds)
            m_repairTimeLabel.PrintClock(m_storedDurSeconds = seconds);
        if (!force && points == m_storedDurability)
            return;
        m_storedDurability = points;
        m_durabilitySlider.Fill(left);
        m_wornObject.Reveal(m_isMending);
        m_durabilityIndicator.Reveal(left <= LowDurability);
        m_durabilityIndicator.OrNull()?.Color = new Color(1, Math.Min(1, left / LowDurability), 0);
        if (Instance is not { } unit)
            return;
        m_durabilityLabel.Print(Utils.Format("{0}", (int)(left * 100)));
        m_durabilityValue.Print(Utils.Format("({0}/{1})", points, unit.MaxDurability));
        m_statList.OrNull()?.SetStatList(unit);
    }

    private bool IsOwn => Instance is { } unit && PlayerManager.LocalPlayer?.CharacterInventory.Find(unit.Id) == unit;

    private void OnUpdateReprocucibleMark()
    {
        m_upgrableObject.Reveal(IsOwn && IsUpgradeable(Instance!));
        m_promotableObject.Reveal(IsOwn && IsPromotable(Instance!));
        m_reproducibleObject.Reveal(IsOwn && IsReproducible(Instance!));
    }

    private void UpdateAttribute()
    {
        if (!m_attributeIcon.Alive())
            return;
        var element = Instance?.GetRepresentAttribute();
        m_attributeIcon.Node.SetActive(element is not null);
        if (element is not null)
            m_attributeIcon.Name = "ATTR_" + element.ToLowerInvariant();
    }

    private void UpdateNewMark() => m_newInstanceMark.Reveal(Instance is { IsNew: true });

    private void OnUpdateSkin(string unit)
    {
        if (Instance?.Id == unit)
            UpdateStatus();
    }

    private void OnUpdateReference()
    {
        if (Instance is { } unit)
            SetCharacter(unit.Reference);
    }
}
