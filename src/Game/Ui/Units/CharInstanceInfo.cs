/*
 * Adds to the catalogue card what belongs to one owned unit: level, experience, upgrade, team
 * badge and wear. SetCharacter with an owned unit stores it and hands its catalogue row to the
 * base class, whose call to UpdateStatus comes back to the override here, so both halves are drawn
 * in one pass. Bus messages about equipment, status, skin and reference redraw the card while it
 * exists.
 */
using System.Globalization;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A card of a unit that the player owns.</summary>
public partial class CharInstanceInfo : CharInfo
{
    private const float LowDurability = 0.4f;

    private Label? m_labelLevel, m_labelUpgrade, m_labelExp;
    private ProgressBar? m_sliderExp;
    private Node? m_newInstanceMark;

    /// <summary>The unit serves in a team, white when it is the active one, or on a battleship.</summary>
    private Sprite? m_spriteStatus;
    private Sprite? m_durabilityIndicator;
    private ProgressBar? m_durabilitySlider;
    private Label? m_durabilityValue;

    public Instance.Character? Instance { get; private set; }

    public void SetCharacter(Instance.Character? unit)
    {
        Instance = unit;
        // Comes before Reference is read, so that the card is drawn from the refreshed row.
        unit?.UpdateReference();
        SetCharacter(unit?.Reference);
    }

    public override void UpdateStatus()
    {
        base.UpdateStatus();
        m_newInstanceMark.OrNull()?.SetActive(Instance is { IsNew: true });
        SetUpgrade(Instance?.Upgrade ?? 0);
        m_labelLevel.OrNull()?.Node.SetActive(Instance is { IsNoLevel: false });
        UpdateBadge();
        UpdateDurability();
        // The parts above also have a look for an empty card; level and experience need a unit.
        if (Instance is not { } unit)
            return;
        SetLevel(unit.Level);
        SetExp(unit.GetExpRate());
    }

    private void UpdateBadge()
    {
        if (!m_spriteStatus.Alive())
            return;
        // Needs a team to be true, so a unit without one is not active even when the local player
        // has no active team either.
        var isActive = Instance?.Team is { } team && team.Equals(PlayerManager.LocalPlayer?.ActiveTeam);
        m_spriteStatus.Node.SetActive(Instance is { IsAssignedTeam: true } or { isShip: true });
        // Both active and on a ship gives red, active alone white, ship alone green, and
        // membership in another team grey.
        m_spriteStatus.Color = (isActive, Instance?.isShip) switch
        {
            (true, true) => new Color(1, 0, 0),
            (true, _) => Color.White,
            (_, true) => new Color(0, 1, 0),
            _ => new Color(0.5f, 0.5f, 0.5f),
        };
    }

    private void UpdateDurability()
    {
        // An empty card counts as undamaged, which keeps the warning hidden.
        var left = Instance?.DurabilityCharger.Percentage ?? 1;
        if (m_durabilitySlider.Alive())
            m_durabilitySlider.Value = left;
        // The product is cut to a whole number: half of 301 is shown as 150 / 301.
        if (Instance is { } unit)
            Show(m_durabilityValue, Utils.Format("{0:n0} / {1:n0}", (int)(left * unit.MaxDurability), unit.MaxDurability));
        if (!m_durabilityIndicator.Alive())
            return;
        m_durabilityIndicator.Node.SetActive(left <= LowDurability);
        // Yellow at the threshold, turning to red as the rest wears off: 0.4 gives green 1, 0.2
        // gives 0.5 and 0 gives 0. Above the threshold the value passes 1, but the indicator is
        // hidden then.
        m_durabilityIndicator.Color = new Color(1, left / LowDurability, 0);
    }

    public void SetLevel(uint level) => Show(m_labelLevel, level.ToString(CultureInfo.InvariantCulture));

    public void SetExp(float rate)
    {
        // The rate is a fraction and the label a percentage: 0.256 reads 25.60.
        Show(m_labelExp, Utils.Format("{0:f2}", rate * 100));
        if (m_sliderExp.Alive())
            m_sliderExp.Value = rate;
    }

    public void SetUpgrade(uint upgrade)
    {
        m_labelUpgrade.OrNull()?.Node.SetActive(upgrade > 0);
        Show(m_labelUpgrade, Utils.Format("+{0}", upgrade));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.UPDATE_CHARACTER_EQUIPMENTS, UpdateStatus);
        Bus.Listen(Message.UPDATE_CHARACTER_STATUS, UpdateStatus);
        Bus.Listen<string>(Message.UPDATE_CHARACTER_SKIN, OnUpdateSkin);
        Bus.Listen(Message.UPDATE_CHARACTER_REFERECNE, OnUpdateReference);
    }

    protected override void OnDestroy()
    {
        Bus.Unlisten(Message.UPDATE_CHARACTER_EQUIPMENTS, UpdateStatus);
        Bus.Unlisten(Message.UPDATE_CHARACTER_STATUS, UpdateStatus);
        Bus.Unlisten(Message.UPDATE_CHARACTER_SKIN, OnUpdateSkin);
        Bus.Unlisten(Message.UPDATE_CHARACTER_REFERECNE, OnUpdateReference);
        base.OnDestroy();
    }

    private void OnUpdateSkin(string unit)
    {
        // The message names one unit, so the other cards ignore it, and only the icon depends on
        // the skin.
        if (Instance?.Id == unit)
            UpdateIcon();
    }

    private void OnUpdateReference()
    {
        // Picks the base overload that takes a catalogue row, so Instance stays as it is and
        // UpdateReference is not called again.
        if (Instance is { } unit)
            SetCharacter(unit.Reference);
    }
}
