/*
 * Adds the progress to the next level to the card that PlayerInfo fills. SetPlayer keeps the local
 * player, and UpdateStatus lets the base work first and then turns the current and next level rows
 * into a bar, an amount and a percentage. Level and picture messages redraw their parts from
 * creation on.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>The local player's card, with the progress to the next level.</summary>
public class LocalPlayerInfo : PlayerInfo
{
    private ProgressBar? m_sliderExp;
    private Label? m_labelExp, m_labelExpPercent, m_labelNext;
    private LocalPlayer? m_localPlayer;

    public override void SetPlayer(Player? player)
    {
        // Stored before the base call, so that a refresh made from there already finds the new
        // player. Any other kind of player leaves the stored one as it was.
        if (player is LocalPlayer local)
            m_localPlayer = local;
        base.SetPlayer(player);
    }

    public override void UpdateStatus()
    {
        base.UpdateStatus();
        if (m_localPlayer is not { } player)
            return;
        var rate = m_curLevelInfo is null ? 0 : PlayerLevel.CalculateRelative(player.Exp, m_curLevelInfo, m_nextLevelInfo);
        m_sliderExp.Fill(rate);
        if (m_labelExp.Alive())
        {
            // Hidden only at the top level, where a current row exists but no next one. With no
            // current row it stays visible and reads "0".
            m_labelExp.Node.SetActive(m_curLevelInfo is null || m_nextLevelInfo is not null);
            m_labelExp.Text = m_curLevelInfo is null || m_nextLevelInfo is null ? "0" : Utils.Format("{0:n0}/{1:n0}", player.Exp, m_nextLevelInfo.Exp);
        }
        m_labelNext.Print(TextTable.Localization(m_curLevelInfo is not null && m_nextLevelInfo is null ? "UNIT_TOP_LEVEL" : "LOBBY_NEXT_LEVEL"));
        // The rate is a fraction: 0.425 prints as 42.5.
        m_labelExpPercent.Print(Utils.Format("{0:#0.0}", rate * 100));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.UPDATE_PLAYER_LEVEL, UpdateStatus);
        Bus.Listen(Message.UPDATE_REPRESENT_IMAGE, UpdateImage);
    }
}

/// <summary>The base of displays of the player's rank.</summary>
public class LocalRankInfo : Component;
