using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Shows life, special move and buffs of one unit of the team.</summary>
public class CharInstanceStatusPanel : Panel
{
    private CharInstanceInfo? m_characterInfo;
    private ProgressBar? m_sliderHP, m_sliderSpecial;
    private Label[] m_labelHP = [];
    private BuffList? m_buffList;
    private ProgressBar? m_sliderExp;
    private Label? m_labelExp;
    private Node? m_changeNoticeObject, m_deathCover, m_invalidCover;
    /// <summary>Shown when there is a unit, and when there is none. If the template has neither, the whole panel is hidden without a unit.</summary>
    private Node? m_validGroup, m_invalidGroup;

    /// <summary>Ring gauges for life and the special move. The life ring's angles in the template are those of a full gauge.</summary>
    private BuildCircleMesh? m_hpCircleMesh, m_engCircleMesh;
    private float m_circleStartAngle, m_circleEndAngle;
    private Character? m_character;
    private uint m_curHP = uint.MaxValue, m_curMaxHP;

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.CHARACTER_CHANGE_NOTICE, OnChangeNotice);
        Bus.Listen(Message.OV_MESSAGE_UPDATE_CHARACTER_LEVEL, OnUpdateLevel);
        Bus.Listen(Message.LEVEL_END, OnPlayEnd);
        m_invalidCover.Reveal(false);
        (m_circleStartAngle, m_circleEndAngle) = (m_hpCircleMesh?.startAngle ?? 0, m_hpCircleMesh?.endAngle ?? 360);
    }

    public void SetCharacter(Player? player, Character? unit)
    {
        m_character = unit;
        (m_validGroup ?? Node).SetActive(unit is not null);
        m_invalidGroup?.SetActive(unit is null);
        m_changeNoticeObject.Reveal(false);
        m_buffList.OrNull()?.Clear();
        if (m_buffList.Alive() && unit?.GetEntity() is { } entity)
        {
            entity.SetBuffCallback(m_buffList.AddBuff, m_buffList.RemvoeBuff);
            foreach (var buff in unit.StatController.Buffs)
                if (buff.Reference.Category != Data.Buff.BuffCategory.SYSTEM) // those last as long as the battle
                    m_buffList.AddBuff(buff);
        }
        UpdateStatus();
    }

    public void UpdateStatus()
    {
        m_curHP = uint.MaxValue;
        OnUpdateLevel();
        if (m_character is not { } unit)
            return;
        m_sliderExp.Fill(unit.GetExpRate());
        m_labelExp.Print(Utils.Format("EXP: {0}%", (int)(unit.GetExpRate() * 100)));
    }

    public void OnUpdateLevel() => m_characterInfo.OrNull()?.SetCharacter(m_character);

    /// <summary>Shows the unit's state at the end of the battle, and keeps it from then on.</summary>
    public void OnPlayEnd()
    {
        OnLateUpdate();
        Enabled = false;
    }

    public void OnInvalidate()
    {
        m_buffList.OrNull()?.Clear();
        m_invalidCover.Reveal(true);
    }

    protected override void OnLateUpdate()
    {
        if (m_character is not { } unit)
            return;
        var capacity = unit.GetEntity()?.CharacteristicCapacity ?? 1;
        m_sliderSpecial.Fill(capacity);
        FillRing(m_engCircleMesh, capacity);
        var (life, most) = (unit.IsDie ? 0 : unit.StatController.Life, unit.StatController.MaxLife);
        if ((life == m_curHP && most == m_curMaxHP) || most == 0)
            return;
        (m_curHP, m_curMaxHP) = (life, most);
        m_deathCover.Reveal(life == 0);
        m_sliderHP.Fill((float)life / most);
        FillRing(m_hpCircleMesh, (float)life / most);
        foreach (var label in m_labelHP)
            label.SetNumbers("{0}/{1}", life, most);
    }

    private void FillRing(BuildCircleMesh? ring, float share) => ring.OrNull()?.endAngle = float.Lerp(m_circleStartAngle, m_circleEndAngle, share);

    /// <summary>Called when the fighting unit is in danger. Marks this unit if it is fit to take over.</summary>
    private void OnChangeNotice() => m_changeNoticeObject.Reveal(m_character is { } unit && Relief.IsFit(unit));
}
