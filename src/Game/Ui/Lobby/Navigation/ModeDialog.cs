using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>Leads to the campaign's map, the challenges and the arena. Marks show where the player can still fight today.</summary>
public class ModeDialog : Dialog
{
    private Node? m_challengeMark, m_arenaMark;

    public void OnMission() => DialogManager.Open("PVE_MAP_DIALOG");

    public void OnChallenge() => DialogManager.Open("CHALLENGE_MODE_DIALOG");

    public void OnArena() => DialogManager.Open("PVP_MODE_DIALOG");

    protected override void OnStart()
    {
        base.OnStart();
        m_challengeMark.Reveal(Manager.GetSystem<ModeSystem>()?.IsAvailable == true);
        var player = PlayerManager.LocalPlayer;
        m_arenaMark.Reveal((int)(player?.PvPTicketCharger?.Current ?? 0) > 0 || (int)(player?.TagTicketCharger?.Current ?? 0) > 0);
    }
}
