using OVMod.Field;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>The arena: each captain's league stands beside the name.</summary>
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

    protected override void OnChangedTactics(OVTactics.Type type)
    {
        base.OnChangedTactics(type);
        CloseTipPanel();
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

/// <summary>All fight at once; the captain gives the tactics and watches over all.</summary>
public sealed class PvPTeamplayHud : PvPPlayHud
{
    public void ResetFocus() => m_playScene.OrNull()?.m_cameraAnchor.OrNull()?.SetFocusToAll();

    public override void Initialize(Scene.Play playScene)
    {
        base.Initialize(playScene);
        ResetFocus();
    }

    /// <summary>An empty place of the formation stays empty.</summary>
    protected override void SetOpponentStatus(Participant.Participant side)
    {
        for (var i = 0; i < m_opponentCharacterStatusPanelArray.Length; i++)
            m_opponentCharacterStatusPanelArray[i].SetCharacter(side.Player, side.GetCharacter(i));
    }
}

/// <summary>One fights at a time, on its own unless the captain has chosen to steer.</summary>
public sealed class PvPTagmatchHud : PvPPlayHud;
