using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A word about a battle mode. Any touch sends it away.</summary>
public sealed class BattleModeDialog : Dialog
{
    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (IsTouched())
            Close();
    }

    private static bool IsTouched()
    {
        foreach (var touch in Pointer.Touches)
            if (touch.Phase == TouchPhase.Began)
                return true;
        return false;
    }
}
