/*
 * Opens a dialog for one unit and writes the unit's live values beside those of a second
 * controller built from its default stats. Show hands the unit to SetCharacter, which stores it
 * and calls UpdateInfo; the status message registered in OnCreate calls UpdateInfo again later.
 * Rows below this node that are SpecifyStatInfo components look up their own stat in both
 * controllers, while the fixed labels are written here.
 */
using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.Stats;

namespace OVMod.UI;

/// <summary>Lists all values of a unit, each beside its default value.</summary>
public sealed class CharDetailStatsDialog : Dialog
{
    private CharInstanceInfo? m_characterInfo;
    private Character? m_character;
    private Label? m_labelPhyscalAttack, m_labelHeatAttack, m_labelColdAttack, m_labelElectroAttack, m_labelAcidAttack, m_labelLife;
    private Label? m_labelPhyscalArmor, m_labelHeatArmor, m_labelColdArmor, m_labelElectroArmor, m_labelAcidArmor;

    public static void Show(Character? unit)
    {
        if (unit is not null)
            DialogManager.Open<CharDetailStatsDialog>("CHARACTER_DETAIL_STATS_DIALOG")?.SetCharacter(unit);
    }

    public void SetCharacter(Character unit)
    {
        m_character = unit;
        UpdateInfo();
    }

    public void UpdateInfo()
    {
        // A status message may come before SetCharacter has stored a unit; then nothing is drawn.
        if (m_character is not { } unit)
            return;
        m_characterInfo.OrNull()?.SetCharacter(unit);
        // The default side is built anew on each call and reset before any row or label reads it.
        Controller live = unit.StatController, bare = new(unit.DefaultStatList);
        bare.Reset();
        foreach (var row in Node.GetAllBelow<SpecifyStatInfo>(inactiveToo: true))
            row.SetStatControler(live, bare);
        Show(m_labelPhyscalAttack, static values => values.PhyscalAttack);
        Show(m_labelHeatAttack, static values => values.HeatAttack);
        Show(m_labelColdAttack, static values => values.ColdAttack);
        Show(m_labelElectroAttack, static values => values.ElectroAttack);
        Show(m_labelAcidAttack, static values => values.AcidAttack);
        Show(m_labelLife, static values => values.MaxLife);
        Show(m_labelPhyscalArmor, static values => values.PhyscalArmor);
        Show(m_labelHeatArmor, static values => values.HeatArmor);
        Show(m_labelColdArmor, static values => values.ColdArmor);
        Show(m_labelElectroArmor, static values => values.ElectroArmor);
        Show(m_labelAcidArmor, static values => values.AcidArmor);

        // Beside compares the formatted texts, so 1500 against 1200 shows both numbers and 1200
        // against 1200 only one.
        void Show(Label? label, Func<Controller, long> value) => label.Print(Stat.Beside(Utils.Format("{0:n0}", value(live)), Utils.Format("{0:n0}", value(bare))));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.UPDATE_CHARACTER_STATUS, UpdateInfo);
    }
}
