using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Presents a built or promoted unit: first a progress picture, then its model and card.</summary>
public sealed class CharShowDialog : Dialog
{
    private const string Template = "CHARACTER_SHOW_DIALOG";
    private const float WorkSeconds = 5, FadeSeconds = 1;

    private CharInstanceInfoPanel? m_characterInfoPanel;
    private Showcase m_showcase = null!;
    private Label? m_occasionLabel;

    /// <summary>The progress picture, in which the unit's outline fills up.</summary>
    private Node? m_workGroup;
    private Sprite? m_outline, m_figure;
    private ProgressBar? m_workBar;
    private AudioClip? m_sfxWork, m_sfxDone;
    private Instance.Character? m_character;
    private bool m_progressing = true, m_skipped;

    /// <summary>Opens a show of its own, since that of the unit's building may still lie below.</summary>
    public static void Present(string unitId, string occasionId)
    {
        if (PlayerManager.LocalPlayer?.CharacterInventory.Find(unitId) is not { } unit
            || DialogManager.Open<CharShowDialog>(DialogManager.Instance?.GetDialogPrefab(Template), Template) is not { } show)
            return;
        show.m_occasionLabel.Print(TextTable.Localization(occasionId));
        show.SetCharacter(unit);
    }

    public void SetCharacter(Instance.Character unit)
    {
        m_character = unit;
        UpdateInfo();
    }

    /// <summary>Starts the presentation.</summary>
    public void UpdateInfo()
    {
        if (m_character is { } unit)
            Run(instantiateCharacter(unit));
    }

    /// <summary>Ends the progress picture.</summary>
    public void OnSkip() => m_skipped = true;

    /// <summary>Tells of completed missions, and then closes. Meanwhile it takes no touches.</summary>
    public override void OnBack()
    {
        TakeNoTouches();
        Prompt.ReportProgress(base.OnBack);
    }

    /// <summary>Removes the model before the closing animation, because the next page uses the same attach slot.</summary>
    protected override void OnPrepareToClose()
    {
        base.OnPrepareToClose();
        m_showcase.Clear();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (m_character is { } unit && PlayerManager.LocalPlayer?.CharacterInventory.Find(unit.Id) is null)
            Close(); // the page that covered the dialog has sold or scrapped the unit
        else if (m_progressing)
            UpdateInfo(); // a page that covers the dialog ends its routine, so it starts again
        else
            m_showcase.Entity?.OnAppearanceCompleted(false); // such a page also ends the unit's arrival too early
    }

    private IEnumerator<Wait> instantiateCharacter(Instance.Character unit)
    {
        m_showcase.Clear();
        m_characterInfoPanel.Reveal(false);
        m_workGroup.Reveal(true);
        m_outline.OrNull()?.Name = unit.Reference?.Icon ?? "";
        m_figure.OrNull()?.Name = unit.Reference?.Icon ?? "";
        OVFadeController.FadeIn(FadeSeconds);
        for (float time = 0, nextSound = 0; time < WorkSeconds && !m_skipped; time += GameTime.Delta)
        {
            if (time >= nextSound)
            {
                Audio.Manager.Instance?.PlayUISfx(m_sfxWork);
                nextSound += WorkSeconds / 4;
            }
            m_figure.OrNull()?.Amount = time / WorkSeconds;
            m_workBar.Fill(time / WorkSeconds);
            yield return Wait.Frame;
        }
        OVFadeController.FadeIn(FadeSeconds);
        Audio.Manager.Instance?.PlayUISfx(m_sfxDone);
        m_workGroup.Reveal(false);
        m_showcase.Show(unit)?.Appearance(true, 0);
        yield return Wait.Seconds(m_skipped ? 0 : FadeSeconds);
        m_characterInfoPanel.Reveal(true);
        m_characterInfoPanel.OrNull()?.SetCharacter(unit);
        m_progressing = false;
        Bus.Send(Message.TUTORIAL_TRIGGER);
    }
}
