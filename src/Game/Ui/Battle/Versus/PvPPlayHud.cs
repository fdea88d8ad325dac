using OVMod.Field;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>The HUD of an arena battle. It shows each player's league beside the name.</summary>
public abstract class PvPPlayHud : VersusHud
{
    private const float TipSeconds = 8;

    private PvPRankerInfo? m_localRankInfo, m_opponentRankInfo;
    private Panel? m_tipPanel;

    public void CloseTipPanel() => m_tipPanel.OrNull()?.Close();

    public override void OnStartPhase(Phase phase)
    {
        base.OnStartPhase(phase);
        Delay(TipSeconds, CloseTipPanel);
    }

    public override void Initialize(Scene.Play playScene)
    {
        base.Initialize(playScene);
        if (playScene is not Scene.PvP arena)
            return;
        m_localRankInfo.OrNull()?.SetInfo(PlayerManager.LocalPlayer?.GetPvPInfo(arena.GetPvPType()));
        m_opponentRankInfo.OrNull()?.SetInfo((arena.Opponent as PvPRemotePlayer)?.PvPInfo);
    }
}

/// <summary>The HUD for whole teams. The units fight by themselves; the player chooses the tactics and what the camera follows.</summary>
public sealed class PvPTeamplayHud : PvPPlayHud
{
    public void ResetFocus() => m_playScene.OrNull()?.m_cameraAnchor.OrNull()?.SetFocusToAll();

    public override void Initialize(Scene.Play playScene)
    {
        base.Initialize(playScene);
        ResetFocus();
    }

    /// <summary>An empty place in the opponent's team leaves an empty panel.</summary>
    protected override void SetOpponentStatus(Participant.Participant side)
    {
        for (var i = 0; i < m_opponentCharacterStatusPanelArray.Length; i++)
            m_opponentCharacterStatusPanelArray[i].SetCharacter(side.Player, side.GetCharacter(i));
    }
}

/// <summary>The HUD for one unit at a time. The unit fights by itself unless the player takes control.</summary>
public sealed class PvPTagmatchHud : PvPPlayHud;
