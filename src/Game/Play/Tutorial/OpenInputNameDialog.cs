using OVMod.UI;

namespace OVMod.ScriptActions;

/// <summary>Asks a captain without a name for one.</summary>
public sealed class OpenInputNameDialog : ClosingAction
{
    protected override void OnEnter()
    {
        if (PlayerManager.LocalPlayer is not { Name.Length: 0 } || DialogManager.Open("PLAYER_NAME_DIALOG")?.AddCloseCallback(Close) is null)
            Close();
    }
}
