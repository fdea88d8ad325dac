using OVMod.UI;

namespace OVMod.ScriptActions;

/// <summary>Asks for the player's name if there is none yet.</summary>
public sealed class OpenInputNameDialog : ClosingAction
{
    protected override void OnEnter()
    {
        if (PlayerManager.LocalPlayer is not { Name.Length: 0 } || DialogManager.Open("PLAYER_NAME_DIALOG")?.AddCloseCallback(Close) is null)
            Close();
    }
}
