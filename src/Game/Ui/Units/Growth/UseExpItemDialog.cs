using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Uses experience kits on a unit. The unit's card previews the level that the chosen kits give.</summary>
public sealed class UseExpItemDialog : KitDialog
{
    /// <summary>Within this share of the distance the preview snaps to its target.</summary>
    private const double Snap = 0.01;

    private AudioClip? m_sfxLevelUp;
    private double m_curExp, m_dstExp, m_diffExp;

    /// <summary>What the levels that the chosen kits give would add.</summary>
    private Label? m_gainLabel;

    protected override string KitType => "EXPKIT";

    protected override double Room => (double)(TargetCharacter!.Reference?.MaxExp ?? 0) - TargetCharacter.Exp;

    public override void SetCharacter(Character unit)
    {
        base.SetCharacter(unit);
        m_curExp = m_dstExp = unit.Exp;
        ShowGain(unit, unit.Level);
    }

    public ulong CalcAdditionalExp() => (ulong)SumOfKits();

    public void OnUse() => Execute(static (http, unit, kits, answer) => http.ReqItemUseEXP(unit, kits, answer), "USED_ITEMS_TO_IMPROVE_EXPERIENCE");

    protected override void OnUsed(Character unit)
    {
        if (unit.Level > unit.BeforeLevel)
            Audio.Manager.Instance?.PlayUISfx(m_sfxLevelUp);
        if (unit.Level >= unit.Reference?.MaxLevel)
            Close();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.UPDATE_CHARACTER_STATUS, RestartPreview);
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        UpdateCharacterStatus();
    }

    /// <summary>The card shows the unit as it is after that message.</summary>
    private void RestartPreview() => m_curExp = TargetCharacter?.Exp ?? 0;

    private void UpdateCharacterStatus()
    {
        if (TargetCharacter is not { Reference: { } row } unit)
            return;
        var goal = Math.Min(row.MaxExp, (double)unit.Exp + CalcAdditionalExp());
        if (goal != m_dstExp)
        {
            (m_dstExp, m_diffExp) = (goal, Math.Abs(goal - m_curExp));
            ShowGain(unit, row.CalculateLevel((uint)goal));
        }
        if (m_curExp == m_dstExp)
            return;
        m_curExp = double.Lerp(m_curExp, m_dstExp, Math.Min(1, GameTime.Delta * m_speed));
        if (Math.Abs(m_dstExp - m_curExp) <= m_diffExp * Snap)
            m_curExp = m_dstExp;
        var level = row.CalculateLevel((uint)m_curExp);
        m_targetCharacterInfo.OrNull()?.SetLevel(level);
        m_targetCharacterInfo.OrNull()?.SetExp(row.GetExpRate(level, (uint)m_curExp));
    }

    /// <summary>Compares the unit unworn, because a new level mends it.</summary>
    private void ShowGain(Character unit, uint level)
    {
        var (now, then) = (unit.StatsAfter(new() { Condition = 1 }), unit.StatsAfter(new() { Condition = 1, Level = level }));
        m_gainLabel.Print(level <= unit.Level ? TextTable.Localization("KITS_LEVEL_MENDS")
            : TextTable.Format("KITS_LEVEL_GIVES", then.TotalAttack - now.TotalAttack, then.PhyscalArmor - now.PhyscalArmor, then.MaxLife - now.MaxLife));
    }
}
