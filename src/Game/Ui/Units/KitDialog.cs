/*
 * Lets the player choose kits for a unit, previews their effect and sends them. A picker reports
 * its count to SetKit, Cut trims the whole choice to Room, and ShowChoice recomputes Effect and
 * writes the trimmed counts back into the pickers. Execute sends the choice; on success
 * SetCharacter empties it before the subclass's OnUsed runs. The two subclasses supply the kit
 * type, the room and the request, and ease their display towards Effect in each frame.
 */
using HttpRecvData;
using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.Network;

namespace OVMod.UI;

/// <summary>Spends kits of one type on a unit. The player cannot choose more of them than it takes to fill it up.</summary>
public abstract class KitDialog : Dialog
{
    protected CharInstanceInfo? m_targetCharacterInfo;
    private ItemListPanel? m_itemListPanel;
    private Button? m_executeButton;

    /// <summary>How fast the preview follows the choice.</summary>
    protected float m_speed = 1;
    /// <summary>
    /// Holds at most one entry per kit, and after Cut none with a count of 0.
    /// </summary>
    private readonly List<(Item Kit, uint Count)> m_chosen = [];

    public Character? TargetCharacter { get; private set; }

    protected abstract string KitType { get; }

    /// <summary>What the unit lacks of its maximum.</summary>
    protected abstract double Room { get; }

    /// <summary>What the chosen kits give together.</summary>
    protected double Effect { get; private set; }

    /// <summary>
    /// The target is set before anything else, because Room reads it without a null check.
    /// ShowChoice then puts the pickers back to 0.
    /// </summary>
    public virtual void SetCharacter(Character unit)
    {
        TargetCharacter = unit;
        m_targetCharacterInfo.OrNull()?.SetCharacter(unit);
        m_chosen.Clear();
        ShowChoice();
    }

    /// <summary>
    /// The count replaces the kit's earlier one, and 0 takes the kit out. Cut then looks at the
    /// whole choice, so adding a strong kit can lower or remove weaker ones chosen before.
    /// </summary>
    public void SetKit(Item? kit, uint count)
    {
        if (kit is null || TargetCharacter is null)
            return;
        m_chosen.RemoveAll(pack => pack.Kit == kit);
        m_chosen.Add((kit, count));
        Cut(m_chosen, Room);
        ShowChoice();
    }

    /// <summary>From the strongest kind to the weakest, kits count until their sum has gone past what there is room for.</summary>
    public static void Cut(List<(Item Kit, uint Count)> chosen, double room)
    {
        chosen.Sort(static (a, b) => ValueOf(b.Kit).CompareTo(ValueOf(a.Kit)));
        for (var i = 0; i < chosen.Count; i++)
        {
            var value = Math.Truncate(ValueOf(chosen[i].Kit));
            // The kit that crosses the limit still counts, hence the + 1. With room for 250, five
            // kits of 100 become floor(2.5) + 1 = 3; the room is then -50, so weaker kits get 0
            // and are removed below. Kits worth less than 1 keep their count while room is not
            // negative, which also avoids a division by zero.
            var count = room < 0 ? 0 : value <= 0 ? chosen[i].Count : (uint)Math.Min(chosen[i].Count, Math.Floor(room / value) + 1);
            chosen[i] = (chosen[i].Kit, count);
            room -= value * count;
        }
        chosen.RemoveAll(pack => pack.Count == 0);
    }

    /// <summary>Sends the chosen kits.</summary>
    protected void Execute(Func<Character, List<USEITEM_INFO>, ReceiveCallback, bool?> send, string noticeId)
    {
        if (m_chosen.Count == 0 || TargetCharacter is not { } unit)
        {
            DialogManager.Message("NO_SELECT_ITEM");
            return;
        }
        var kits = m_chosen.ConvertAll(pack => new USEITEM_INFO { Idx = pack.Kit.Id, ItemRefId = pack.Kit.RefId, Amount = pack.Count });
        // Blocks a second press while the answer is awaited. If the request was not sent, send
        // gives false or null and the button stays usable.
        m_executeButton.Allow(send(unit, kits, Answered) != true);

        // The notice is given even if the dialog has closed meanwhile; the rest needs it open.
        // After a failure the choice is kept and ShowChoice enables the button again.
        void Answered(IRecv answer)
        {
            if (Prompt.IsGranted(answer))
                DialogManager.Notice(noticeId, () => Prompt.ReportProgress());
            if (!this.Alive() || IsClosing)
                return;
            if (!answer.isSuccess)
            {
                ShowChoice();
                return;
            }
            SetCharacter(unit);
            OnUsed(unit);
        }
    }

    /// <summary>
    /// Called after a successful use, when the choice is already empty and Effect is 0.
    /// </summary>
    protected abstract void OnUsed(Character unit);

    protected override void OnCreate()
    {
        base.OnCreate();
        m_executeButton.Allow(false);
        if (!m_itemListPanel.Alive())
            return;
        m_itemListPanel.TypeFilter = KitType;
        // Set before OnStart updates the list, so that pickers shown by that update get bound.
        m_itemListPanel.OnPickerShown = Bind;
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_itemListPanel.OrNull()?.UpdateList();
    }

    private static double ValueOf(Item kit) => kit.Reference?.OptionalValue1 ?? 0;

    private void Bind(ItemCountPanel picker)
    {
        picker.OnUpdateCount = SetKit;
        // For a kit not chosen, Find returns the default tuple, whose count is 0. A notification
        // here would call SetKit, which leads back to this method through ShowChoice.
        picker.UpdateCount(m_chosen.Find(pack => pack.Kit == picker.Item).Count, withNoti: false);
    }

    private void ShowChoice()
    {
        Effect = m_chosen.Sum(pack => Math.Truncate(ValueOf(pack.Kit) * pack.Count));
        m_executeButton.Allow(m_chosen.Count > 0);
        foreach (var picker in m_itemListPanel.OrNull()?.Node.GetAllBelow<ItemCountPanel>() ?? [])
            Bind(picker);
    }
}

/// <summary>Repair kits: the bar shows how far they would bring the unit, and how long the rest would take.</summary>
public sealed class RepairUnitDialog : KitDialog
{
    private ProgressBar? m_durabilitySlider;
    private Label? m_durabilityLabel, m_repairTimeLabel;
    /// <summary>
    /// Separate from the unit's own charger, so the preview's addition is never set on the unit.
    /// </summary>
    private readonly Timebase.Charger m_durabilityCharger = new();
    private float m_curDurability;
    /// <summary>
    /// Starts at -1, which no real percentage matches, so the first update prints the label.
    /// </summary>
    private int m_shownPercent = -1;

    protected override string KitType => "REPKIT";

    /// <summary>What the unit has mended by itself since the server last told needs no kit.</summary>
    protected override double Room => TargetCharacter!.DurabilityCharger.Max - TargetCharacter.DurabilityCharger.Current;

    public override void SetCharacter(Character unit)
    {
        base.SetCharacter(unit);
        m_curDurability = 0;
        m_durabilityCharger.Init(unit.DurabilityCharger);
        UpdateDurability();
    }

    public void OnRepair() => Execute(static (unit, kits, answered) => HttpNetworkManager.Instance?.ReqItemUseRepair(unit, kits, answered), "USED_ITEMS_TO_REPAIR");

    protected override void OnUsed(Character unit)
    {
        Audio.Manager.Instance?.PlayUISfx(SfxType.ITEM_EQUIP);
        Close();
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        // Covers a share of the remaining distance: at speed 1, a frame of 0.02 s covers 2% of it.
        // Min keeps a long frame from overshooting.
        m_curDurability = float.Lerp(m_curDurability, (float)Effect, Math.Min(1, GameTime.Delta * m_speed));
        UpdateDurability();
    }

    private void UpdateDurability()
    {
        m_durabilityCharger.Additional = m_curDurability;
        var share = m_durabilityCharger.Percentage;
        m_durabilitySlider.Fill(share);
        // The label is printed again only when the whole percentage changes; a share of 0.509
        // counts as 50.
        if (m_shownPercent != (int)(share * 100))
            m_durabilityLabel.Print(Utils.Format("{0}", m_shownPercent = (int)(share * 100)));
        if (share >= 1)
            m_repairTimeLabel.Print("");
        else
            m_repairTimeLabel.PrintClock(m_durabilityCharger.RemainedSeconds);
    }
}

/// <summary>Experience kits: the unit's card counts up to the level that they would bring.</summary>
public sealed class UseExpItemDialog : KitDialog
{
    /// <summary>The last part of the way is not eased.</summary>
    private const double Snap = 0.01;

    private AudioClip? m_sfxLevelUp;
    /// <summary>
    /// The experience shown now, the value it moves to, and the distance between them when that
    /// goal was last set. The distance gives Snap its scale.
    /// </summary>
    private double m_curExp, m_dstExp, m_diffExp;

    protected override string KitType => "EXPKIT";

    /// <summary>
    /// Worked out in double, so a unit above the maximum gives a negative room, which Cut treats as
    /// none.
    /// </summary>
    protected override double Room => (double)(TargetCharacter!.Reference?.MaxExp ?? 0) - TargetCharacter.Exp;

    public override void SetCharacter(Character unit)
    {
        base.SetCharacter(unit);
        // With both values equal nothing moves until kits are chosen.
        m_curExp = m_dstExp = unit.Exp;
    }

    public void OnUse() => Execute(static (unit, kits, answered) => HttpNetworkManager.Instance?.ReqItemUseEXP(unit, kits, answered), "USED_ITEMS_TO_IMPROVE_EXPERIENCE");

    protected override void OnUsed(Character unit)
    {
        if (unit.Level > unit.BeforeLevel)
            Audio.Manager.Instance?.PlayUISfx(m_sfxLevelUp);
        // Below the maximum level the dialog stays open for more kits. Without a Reference the
        // comparison is false, so it stays open too.
        if (unit.Level >= unit.Reference?.MaxLevel)
            Close();
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (TargetCharacter is not { Reference: { } row } unit)
            return;
        // Never beyond the maximum: 900 of 1000 with kits for 300 gives a goal of 1000.
        var goal = Math.Min(row.MaxExp, unit.Exp + Effect);
        if (goal != m_dstExp)
            (m_dstExp, m_diffExp) = (goal, Math.Abs(goal - m_curExp));
        if (m_curExp == m_dstExp)
            return;
        m_curExp = double.Lerp(m_curExp, m_dstExp, Math.Min(1, GameTime.Delta * m_speed));
        // Easing alone only creeps towards the goal. After a change from 100 to 1100 the distance
        // is 1000, so the value jumps to the goal once it is within 10.
        if (Math.Abs(m_dstExp - m_curExp) <= m_diffExp * Snap)
            m_curExp = m_dstExp;
        var level = row.CalculateLevel((uint)m_curExp);
        m_targetCharacterInfo.OrNull()?.SetLevel(level);
        m_targetCharacterInfo.OrNull()?.SetExp(row.GetExpRate(level, (uint)m_curExp));
    }
}
