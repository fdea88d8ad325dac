/*
 * Steps a displayed level up or down for one unit and shows the experience that goes with it.
 * SetCharacter takes the starting level, or 1 without a unit, and each step ends in UpdateLevel.
 * The unit itself is not changed.
 */
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

/// <summary>Lets a tester step through a unit's levels.</summary>
public sealed class OVUIDCharacterLevelModifier : Dialog
{
    private Label? m_labelLevel, m_labelExp;
    private uint m_curLevel, m_exp;
    private Instance.Character? m_character;

    public void SetCharacter(Instance.Character? unit)
    {
        m_character = unit;
        m_curLevel = unit?.Level ?? 1;
        UpdateLevel();
    }

    public void OnSelectedUp()
    {
        m_curLevel = Math.Min(m_curLevel + 1, m_character?.Reference?.MaxLevel ?? 0);
        UpdateLevel();
    }

    public void OnSelecedDown()
    {
        m_curLevel = m_curLevel > 1 ? m_curLevel - 1 : 1;
        UpdateLevel();
    }

    /// <summary>Does nothing: no request changes a level.</summary>
    public void OnSubmit() { }

    private void UpdateLevel()
    {
        // Takes the Exp of the level below plus one, so 500 there shows 501; without that row it
        // shows 0.
        m_exp = m_curLevel > 0 && m_character?.Reference?.LevelInfo(m_curLevel - 1) is { } below ? (uint)below.Exp + 1 : 0;
        m_labelLevel.Print(Utils.Format("Lv {0}", m_curLevel));
        m_labelExp.Print(Utils.Format("{0:n0}", m_exp));
    }
}
