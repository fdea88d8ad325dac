/*
 * Looks through the current touches on every update and closes at the first one that has just
 * begun; a finger that merely stays down or lifts does not count.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Explains a battle mode. Any touch closes it.</summary>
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
