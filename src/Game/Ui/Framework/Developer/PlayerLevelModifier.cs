/*
 * Shows a chosen player level and its experience, starting from the local player's level or 1.
 * Both step buttons go through Choose, which limits the level and redraws. Submitting just closes
 * the dialog.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI.Dev;

/// <summary>Lets a tester step through the player's levels and see the experience for each.</summary>
public sealed class PlayerLevelModifier : Dialog
{
    private Label? m_labelLevel, m_labelExp;
    private uint m_curLevel;

    public void OnSelectedUp() => Choose(m_curLevel + 1);

    public void OnSelecedDown() => Choose(m_curLevel - 1);

    public void OnSubmit() => OnCompletedUpdateLevel();

    public void OnCompletedUpdateLevel() => Close();

    public void UpdateLevel()
    {
        m_labelLevel.Print(Utils.Format("Lv {0}", m_curLevel));
        m_labelExp.PrintNumber(PlayerLevelTable.Instance.Find(m_curLevel)?.Exp ?? 0);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Choose(PlayerManager.LocalPlayer?.Level ?? 1);
    }

    private void Choose(uint level)
    {
        // The row count is the highest level. From level 1, a step down asks for 0 and gives 1.
        // The table needs at least one row, because Math.Clamp throws when the maximum is below
        // the minimum.
        m_curLevel = Math.Clamp(level, 1, (uint)PlayerLevelTable.Instance.List.Count);
        UpdateLevel();
    }
}
