/*
 * Plays the disassembly of a unit as a timed coroutine, started by OnEnable, and then opens the
 * reward dialog. The loop in Work runs until its time is up or OnBack sets m_skipped. Either way
 * it goes on to the same ending, where m_done lets the dialog be left and keeps a later enable
 * from replaying the work.
 */
using OVMod.Engine.Templates;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Shows a disassembled unit's model for a while, then leads to the rewards. The back key skips to them.</summary>
public sealed class DisassembleShowDialog : Dialog
{
    private const float WorkSeconds = 3.5f, FadeSeconds = 0.5f, BetweenCuts = 0.3f;

    private Label? m_nameLabel;
    private ProgressBar? m_workBar;
    private NodeTemplate? m_cutEffect;
    private AudioClip? m_sfxCut, m_sfxDone;
    private Showcase m_showcase = null!;
    private Instance.Character? m_character;
    private SAsset m_reward;
    private bool m_skipped, m_done;

    public static void Show(Instance.Character unit, SAsset reward) =>
        DialogManager.Open<DisassembleShowDialog>("DISASSEMBLE_CHAR_SHOW_DIALOG")?.SetInfo(unit, reward);

    public void SetInfo(Instance.Character character, SAsset reward)
    {
        (m_character, m_reward) = (character, reward);
        m_nameLabel.Print(character.Name);
    }

    public override bool MayLeave => m_done;

    public override void OnBack()
    {
        // Only ends the loop in Work; MayLeave stays false until Work sets m_done.
        m_skipped = true;
        base.OnBack();
    }

    protected override void OnPrepareToClose()
    {
        OVFadeController.FadeIn(FadeSeconds);
        base.OnPrepareToClose();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (!m_done)
            Run(Work());
    }

    private IEnumerator<Wait> Work()
    {
        // Show calls SetInfo only after opening the dialog, so this frame gives it time to set the
        // unit and the reward.
        yield return Wait.Frame;
        OVFadeController.FadeIn(FadeSeconds);
        var machine = m_showcase.Show(m_character);
        for (float time = 0, nextCut = FadeSeconds; time < WorkSeconds && !m_skipped; time += GameTime.Delta)
        {
            m_workBar.Fill(time / WorkSeconds);
            // Falls in a line from 1 towards 0.2; halfway, at 1.75 seconds, it is 0.6.
            machine.OrNull()?.ApplyDurability(1 - 0.8f * time / WorkSeconds);
            if (time >= nextCut && machine.Alive())
            {
                // Adding to the planned time keeps the rhythm: cuts fall due at 0.5, 0.8, 1.1
                // seconds and so on, at most one a frame.
                nextCut += BetweenCuts;
                m_cutEffect?.Instantiate(machine.Node).Position = new Vector3(GameRandom.Range(-0.45f, 0.45f), GameRandom.Range(0.4f, 1.6f), 0.45f);
                Audio.Manager.Instance?.PlayUISfx(m_sfxCut);
            }
            yield return Wait.Frame;
        }
        // Must precede OnBack below, since MayLeave returns this flag.
        m_done = true;
        OVFadeController.FadeIn(FadeSeconds);
        Audio.Manager.Instance?.PlayUISfx(m_sfxDone);
        OnBack(); // the rewards are shown over the page below, and after them no empty stage is left
        RewardDialog.Open(TextTable.Localization("DISASSEMBLE_RESULT"), m_reward);
    }
}
