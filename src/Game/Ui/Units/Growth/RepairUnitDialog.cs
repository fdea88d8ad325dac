using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Uses repair kits on a unit. The bar previews the durability that the chosen kits give, the clock the time that the rest takes to refill.</summary>
public sealed class RepairUnitDialog : KitDialog
{
    private ProgressBar? m_durabilitySlider;
    private Label? m_durabilityLabel, m_repairTimeLabel;
    private readonly Timebase.Charger m_durabilityCharger = new();
    private float m_curDurability;
    private int m_shownPercent = -1;

    protected override string KitType => "REPKIT";

    /// <summary>Counts from the last durability that the server has named. It takes only as many kits as the unit needs now.</summary>
    protected override double Room => TargetCharacter!.DurabilityCharger.Max - TargetCharacter.Durability;

    public override void SetCharacter(Character unit)
    {
        base.SetCharacter(unit);
        m_curDurability = 0;
        m_durabilityCharger.Init(unit.DurabilityCharger);
        UpdateDurability();
    }

    public int CalcAdditionalDurability() => (int)SumOfKits();

    public void OnRepair() => Execute(static (http, unit, kits, answer) => http.ReqItemUseRepair(unit, kits, answer), "USED_ITEMS_TO_REPAIR");

    protected override void OnUsed(Character unit)
    {
        Audio.Manager.Instance?.PlayUISfx(SfxType.ITEM_EQUIP);
        Close();
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        UpdateStatus();
    }

    private void UpdateStatus()
    {
        m_curDurability = float.Lerp(m_curDurability, CalcAdditionalDurability(), Math.Min(1, GameTime.Delta * m_speed));
        UpdateDurability();
    }

    private void UpdateDurability()
    {
        m_durabilityCharger.Additional = m_curDurability;
        var share = m_durabilityCharger.Percentage;
        m_durabilitySlider.Fill(share);
        if (m_shownPercent != (int)(share * 100))
            m_durabilityLabel.Print(Utils.Format("{0}", m_shownPercent = (int)(share * 100)));
        if (share >= 1)
            m_repairTimeLabel.Print("");
        else
            m_repairTimeLabel.PrintClock(m_durabilityCharger.RemainedSeconds);
    }
}
