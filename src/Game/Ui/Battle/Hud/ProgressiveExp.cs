/*
 * Moves m_curExp from the old experience to the new one and derives level, rate and labels from it
 * at each step. SetCharacter sets the start value and draws it; the count runs only once
 * m_progressing is set, by StartProgressing or by m_autoStart.
 */
using System.Globalization;
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Animates a unit's experience from its value before the battle to the new one.</summary>
public class ProgressiveExp : Component
{
    /// <summary>Length of the whole animation in seconds.</summary>
    public float m_duration = 1;

    public bool m_autoStart;

    private Label? m_labelLevel, m_labelExp, m_labelGain;
    private Node? m_levelUpMark;

    /// <summary>Shown in place of the bar at the highest level, where no experience counts any more.</summary>
    private Node? m_topLevelMark;
    private AudioClip? m_levelUpSound;
    private ProgressBar? m_sliderExp;
    private Character? m_character;
    private float m_curExp;
    private bool m_progressing;

    public void SetCharacter(Character? unit)
    {
        m_character = unit;
        if (unit is null)
            return;
        // A BeforeLevel of 0 makes the count start at the present value, so there is no gain to
        // print and nothing to animate.
        m_curExp = unit.BeforeLevel == 0 ? unit.Exp : unit.BeforeExp;
        m_labelGain.Print(unit.Exp > m_curExp ? Utils.Format("+{0:n0}", unit.Exp - m_curExp) : "");
        UpdateStatus();
    }

    public void StartProgressing() => m_progressing = true;

    /// <summary>
    /// The |= keeps a StartProgressing call that came before OnStart.
    /// </summary>
    protected override void OnStart() => m_progressing |= m_autoStart;

    protected override void OnUpdate()
    {
        if (!m_progressing || m_character is not { } unit || m_curExp >= unit.Exp)
            return;
        var gained = unit.Exp - (float)unit.BeforeExp;
        // The speed comes from the whole gain, so 300 points over 2 seconds add 150 a second. Min
        // ends the count exactly at Exp, and the floor of 0.01 prevents a division by zero.
        m_curExp = Math.Min(unit.Exp, m_curExp + gained * GameTime.Delta / Math.Max(0.01f, m_duration));
        UpdateStatus();
    }

    private void UpdateStatus()
    {
        if (m_character?.Reference is not { } row)
            return;
        var exp = (uint)m_curExp;
        var level = row.CalculateLevel(exp);
        var rate = row.GetExpRate(level, exp);
        // Showing the mark makes this condition false, so the sound plays once even if several
        // levels are passed. Without a mark there is no sound either.
        if (m_progressing && level > m_character.BeforeLevel && m_levelUpMark is { ActiveSelf: false })
        {
            m_levelUpMark.SetActive(true);
            Audio.Manager.Instance?.PlayUISfx(m_levelUpSound);
        }
        m_labelLevel.Print(level.ToString(CultureInfo.InvariantCulture));
        m_labelExp.Print(Utils.Format("{0:f2}", rate * 100));
        m_sliderExp.Fill(rate);
        m_sliderExp.Reveal(level < row.MaxLevel);
        m_topLevelMark.Reveal(level >= row.MaxLevel);
    }
}
