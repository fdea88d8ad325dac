using OVMod.Engine.Ui;

namespace OVMod.UI.Ship;

/// <summary>The mark on a module's card that tells when its turn comes.</summary>
public sealed class ModuleSelector : Component
{
    private Label? m_indexLabel;
    private Node? m_selectedObject;

    protected override void OnCreate() => Unselect();

    public void Select(int index)
    {
        m_selectedObject.Reveal(true);
        m_indexLabel.PrintNumber(index);
        Get<ModuleActivator>()?.Activate(true);
    }

    public void Unselect()
    {
        m_selectedObject.Reveal(false);
        Get<ModuleActivator>()?.Activate(false);
    }
}
