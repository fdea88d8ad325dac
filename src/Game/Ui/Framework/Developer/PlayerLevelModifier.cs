using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI.Dev;

/// <summary>The captain's levels with their experience. For testers.</summary>
public sealed class PlayerLevelModifier : Dialog
{
    private Label? m_labelLevel, m_labelExp;
    private uint m_curLevel;

    public void OnSelectedUp() => Choose(m_curLevel + 1);

    public void OnSelecedDown() => Choose(m_curLevel - 1);

    public void OnSubmit() => Close();

    protected override void OnCreate()
    {
        base.OnCreate();
        Choose(PlayerManager.LocalPlayer?.Level ?? 1);
    }

    private void Choose(uint level)
    {
        m_curLevel = Math.Clamp(level, 1, (uint)PlayerLevelTable.Instance.List.Count);
        if (m_labelLevel.Alive())
            m_labelLevel.Text = Utils.Format("Lv {0}", m_curLevel);
        if (m_labelExp.Alive())
            m_labelExp.Text = Utils.Format("{0:n0}", PlayerLevelTable.Instance.Find(m_curLevel)?.Exp ?? 0);
    }
}
