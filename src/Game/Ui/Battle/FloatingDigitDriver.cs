using OVMod.Template;

namespace OVMod.UI;

/// <summary>Numbers that rise from units.</summary>
public partial class FloatingDigitDriver : Singleton<FloatingDigitDriver>
{
    public void Activate(Vector3 position, int number, Color color, float scale) => NotBuilt.Yet();
}
