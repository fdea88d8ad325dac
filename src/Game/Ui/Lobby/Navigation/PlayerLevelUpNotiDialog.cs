/*
 * Announces the levels gained since BefLevel and the tech points they bring together. OnStart must
 * read BefLevel before OnClosed raises it to the current level, since the gain is the difference
 * between the two.
 */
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

    protected override void OnPrepareToOpen()
    {
        base.OnPrepareToOpen();
        OVFadeController.FadeIn(0.25f);
        // Optional decoration: without the particle part the dialog opens all the same.
        m_particleSystem.OrNull()?.Emit(Sparks);
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (PlayerManager.LocalPlayer is not { } player)
            return;
        // The old level is excluded and the new one included: a rise from 4 to 6 adds the points
        // of rows 5 and 6.
        var risen = PlayerLevelTable.Instance.List.FindAll(row => row.Level > player.BefLevel && row.Level <= player.Level);
        m_levelLabel.Print(Utils.Format("Lv.{0}", player.Level));
        m_techPointLabel.Print(TextTable.Format("YOU_HAVE_EARNED_THR_TECH_POINTS", risen.Sum(row => (long)row.TechPoints)));
        m_techPoints.OrNull()?.SetInfo(nameof(EPOINT_TYPE.TECH_POINTS), player.TechPoints);
    }

    protected override void OnClosed()
    {
        // Set before the message goes out, so that listeners find both levels equal. The message
        // is sent even without a player.
        if (PlayerManager.LocalPlayer is { } player)
            player.BefLevel = player.Level;
        Bus.Send(Message.UPDATE_PLAYER_LEVEL);
        base.OnClosed();
    }
}
