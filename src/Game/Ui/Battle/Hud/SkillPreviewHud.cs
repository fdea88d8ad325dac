/*
 * Extends the campaign HUD for a practice battle whose participant is kept at initialization, so
 * that a later choice in the character dialog can be passed to it.
 */
using OVMod.Engine.Ui;
using OVMod.Participant;

namespace OVMod.UI;

/// <summary>The HUD of the proving ground. The player can let the targets fight back, and exchange the unit.</summary>
public sealed class SkillPreviewHud : PvEPlayHud
{
    private SingleParticipant? m_singleParticipant;

    public override void Initialize(Scene.Play playScene)
    {
        base.Initialize(playScene);
        m_singleParticipant = playScene.Participant as SingleParticipant;
        m_techniquePanel.OrNull()?.IgnoreCoolTime = true;
    }

    public void OnToggleAI() => m_playScene.OrNull()?.PhaseController?.EnableNPCAI(Toggle.Current is { Value: true });

    public void OnChangeCharacter()
    {
        // Time stops only after the dialog has opened, so a failed opening leaves the battle
        // running.
        if (DialogManager.Open<CharacterSelectDialog>("CHARACTER_SELECT_DIALOG") is not { } picker)
            return;
        GameTime.Scale = 0;
        picker.SetSelectedCallback(unit => m_singleParticipant.OrNull()?.ChangeCharacter(unit.Id));
    }

    public void OnLeave() => Bus.Send(Message.LEVEL_EXIT);

    protected override void OnStartLevel()
    {
        base.OnStartLevel();
        OpenSubPanels();
    }

    /// <summary>
    /// With false, BeginControl picks manual control whatever choice is stored, and the switch only
    /// shows its notice.
    /// </summary>
    protected override bool PrepareControlMode() => false;
}
