using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Uses experience kits on a unit. The unit's card previews the level that the chosen kits give.</summary>
public sealed class UseExpItemDialog : KitDialog
{
    /// <summary>Within this share of the distance the preview snaps to its target.</summary>
    private const double Snap = 0.01;

    private AudioClip? m_sfxLevelUp;
    private double m_curExp, m_dstExp, m_diffExp;

    protected override string KitType => "EXPKIT";

    protected override double Room => (double)(TargetCharacter!.Reference?.MaxExp ?? 0) - TargetCharacter.Exp;

    public override void SetCharacter(Character unit)
    {
        base.SetCharacter(unit);
        m_curExp = m_dstExp = unit.Exp;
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

    protected override void OnUpdate()
    {
        base.OnUpdate();
        UpdateCharacterStatus();
    }

    private void UpdateCharacterStatus()
    {
        if (TargetCharacter is not { Reference: { } row } unit)
            return;
        var goal = Math.Min(row.MaxExp, (double)unit.Exp + CalcAdditionalExp());
        if (goal != m_dstExp)
            (m_dstExp, m_diffExp) = (goal, Math.Abs(goal - m_curExp));
        if (m_curExp == m_dstExp)
            return;
        m_curExp = double.Lerp(m_curExp, m_dstExp, Math.Min(1, GameTime.Delta * m_speed));
        if (Math.Abs(m_dstExp - m_curExp) <= m_diffExp * Snap)
            m_curExp = m_dstExp;
        var level = row.CalculateLevel((uint)m_curExp);
        m_targetCharacterInfo.OrNull()?.SetLevel(level);
        m_targetCharacterInfo.OrNull()?.SetExp(row.GetExpRate(level, (uint)m_curExp));
    }
}
