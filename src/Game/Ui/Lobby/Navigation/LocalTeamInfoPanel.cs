/*
 * Feeds the local player's active team to TeamInfoPanel. Each update reads the player and team
 * afresh, so a formation message also picks up a different active team. OnStart shows the team
 * once, because the messages only report later changes.
 */
namespace OVMod.UI;

/// <summary>Shows the local player's active team and updates itself when the formation or its units change.</summary>
public class LocalTeamInfoPanel : TeamInfoPanel
{
    public void UpdateTeamInfo() => SetPlayer(PlayerManager.LocalPlayer, PlayerManager.LocalPlayer?.ActiveTeam, 0);

    public void OpenCharacterInfo(int slot)
    {
        // Slots count from 0, so the first button asks for slot 0. A missing team or an empty slot
        // opens nothing.
        if (Team?.GetMember(slot) is { } unit)
            CharacterInfoDialog.Show(unit, PlayerManager.LocalPlayer);
    }

    public void OnCharacter1() => OpenCharacterInfo(0);

    public void OnCharacter2() => OpenCharacterInfo(1);

    public void OnCharacter3() => OpenCharacterInfo(2);

    protected override void OnStart()
    {
        base.OnStart();
        Bus.Listen(Message.UPDATE_CHARACTER_FORMATION, UpdateTeamInfo);
        Bus.Listen(Message.UPDATE_CHARACTER_STATUS, UpdateTeamInfo);
        UpdateTeamInfo();
    }
}
