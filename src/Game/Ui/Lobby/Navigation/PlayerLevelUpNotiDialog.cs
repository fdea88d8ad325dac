using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Tells the player of a new level and of the tech points that it brings.</summary>
public class PlayerLevelUpNotiDialog : Dialog
{
    private const int Sparks = 50;

    private Label? m_levelLabel, m_techPointLabel;

    /// <summary>The number of tech points that the player has now.</summary>
    private OVUIAssetInfo? m_techPoints;
    private SparkBurst? m_particleSystem;
    private PlayerLevel? m_levelInfo;

    protected override void OnPrepareToOpen()
    {
        base.OnPrepareToOpen();
        OVFadeController.FadeIn(0.25f);
        m_particleSystem.OrNull()?.Emit(Sparks);
    }

    protected override void OnStart()
    {
        base.OnStart();
        var level = PlayerManager.LocalPlayer?.Level ?? 1;
        m_levelInfo = PlayerLevelTable.Instance.Find(level);
        m_levelLabel.Print(Utils.Format("Lv.{0}", level));
        m_techPointLabel.Print(TextTable.Format("YOU_HAVE_EARNED_THR_TECH_POINTS", m_levelInfo?.TechPoints ?? 0));
        m_techPoints.OrNull()?.SetInfo(nameof(EPOINT_TYPE.TECH_POINTS), PlayerManager.LocalPlayer?.TechPoints ?? 0);
    }

    protected override void OnClosed()
    {
        if (PlayerManager.LocalPlayer is { } player)
            player.BefLevel = player.Level;
        Bus.Send(Message.UPDATE_PLAYER_LEVEL);
        base.OnClosed();
    }
}
