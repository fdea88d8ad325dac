using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A note on a battle mode; any touch closes it.</summary>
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
