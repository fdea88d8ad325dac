using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Stick, weapons, techniques and the team.</summary>
public abstract partial class UnitPlayHud : PlayHud
{
    protected virtual void OnUpdateCharacterInstance(Character? character) => NotBuilt.Yet();
}
