using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>Lets the player click a model.</summary>
public sealed class OVMeshClicker : Component, IClickable
{
    public Handlers m_onClick { get; } = new();

    void IClickable.OnClick()
    {
        if (IsRunning)
            m_onClick.Call(Node);
    }
}
