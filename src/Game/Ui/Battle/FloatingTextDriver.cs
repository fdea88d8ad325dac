using OVMod.Template;

namespace OVMod.UI;

/// <summary>Words that rise from units.</summary>
public partial class FloatingTextDriver : Singleton<FloatingTextDriver>
{
    /// <summary>Shows a text by its id; a duration of 0 takes the usual one.</summary>
    public void Activate(string text, Vector3 position, Color color, float duration) => NotBuilt.Yet();
}
