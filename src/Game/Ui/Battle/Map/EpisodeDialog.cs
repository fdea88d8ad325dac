/*
 * Shows an episode's title, picture and story, and holds back the confirm button until both the
 * typing and the download are over. SetInfo has to come before OnOpened, which reads the story and
 * the content to load. OnWriteFinished and the download's callback both end in ShowConfirm, so
 * either may come first.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Tells an episode's story. It can be closed when the text is complete and the episode's content is downloaded.</summary>
public class EpisodeDialog : Dialog
{
    private Label? m_titleLabel, m_descLabel;

    /// <summary>The picture of the episode's first stage.</summary>
    private Picture? m_picture;
    private Typewriter? m_typeWriter;
    private Button? m_confirmButton;
    private string m_title = "", m_description = "", m_contents = "";
    private bool m_started, m_dataDownloading, m_iscompletedTypeWriting;

    /// <summary>Sets the text ids of title and story, and the content to download meanwhile.</summary>
    public void SetInfo(string title, string desc, string contents)
    {
        m_title = TextTable.Localization(title);
        m_description = TextTable.Localization(desc);
        m_contents = contents;
        m_titleLabel.Print(m_title);
        StageBriefing.ShowPicture(m_picture, Data.StageTable.Instance.GetFirstStage("PVE", contents));
    }

    public void OnWriteFinished()
    {
        // A finish reported before the dialog has opened does not count, since the story is not on
        // show yet.
        if (!m_started)
            return;
        m_iscompletedTypeWriting = true;
        ShowConfirm();
    }

    public override bool TryBackKey()
    {
        // The hidden button means that typing or loading goes on, so the back key is refused.
        // Hiding it below also refuses a second press.
        if (m_confirmButton is { Node.ActiveSelf: false })
            return false;
        m_confirmButton.Reveal(false);
        return base.TryBackKey();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_confirmButton.Reveal(false);
        m_descLabel.Print("");
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        m_started = true;
        if (m_contents.Length > 0 && AssetDownloader.IsValidInstance && AssetDownloader.Instance!.IsAvailableUpdate(m_contents)
            && DialogManager.OpenUpdateDialog() is { } update)
        {
            // Set before the download starts, so that a callback that comes at once is not
            // overwritten.
            m_dataDownloading = true;
            update.Download(m_contents, () =>
            {
                m_dataDownloading = false;
                ShowConfirm();
            });
        }
        m_descLabel.Print(m_description);
        if (m_typeWriter.Alive())
            m_typeWriter.ResetToBeginning();
        else
            OnWriteFinished();
    }

    private void ShowConfirm()
    {
        if (m_iscompletedTypeWriting && !m_dataDownloading)
            m_confirmButton.Reveal(true);
    }
}
