/*
 * Shows a team and passes the index of the slot that the player picks to the handler given in
 * SetSlotInfo.
 */
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Asks which slot of a team a unit shall take.</summary>
public sealed class CharSlotSelectDialog : Dialog
{
    private TeamInfoPanel? m_teamPanel;
    private Team? m_team;
    private Action<int>? m_selectedHandler;

    public void SetSlotInfo(Team team, Action<int>? handler)
    {
        (m_team, m_selectedHandler) = (team, handler);
        UpdateStatus();
    }

    public void UpdateStatus() => m_teamPanel.OrNull()?.SetPlayer(PlayerManager.LocalPlayer, m_team, m_team?.Index ?? 0);

    public void OnSlot1() => OnSelectedSlot(0);

    public void OnSlot2() => OnSelectedSlot(1);

    public void OnSlot3() => OnSelectedSlot(2);

    public void OnSelectedSlot(int index)
    {
        // Slot 0 must be filled first: while it is empty, picking slot 1 or 2 only shows a notice
        // and the dialog stays open. Picking slot 0 itself passes.
        if (index != 0 && m_team?.GetMember(0) is null)
            DialogManager.Notice("TEAM_LEADER_CANNOT_BE_EMPTY");
        else if (m_selectedHandler is { } handler)
        {
            // The dialog is closed before the handler is called with the index.
            Close();
            handler(index);
        }
    }
}
