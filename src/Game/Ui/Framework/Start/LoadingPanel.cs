/*
 * Shows a loading fraction from 0 to 1 as a bar and a percentage.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A message, a progress bar and a percentage.</summary>
public class LoadingPanel : Panel
{
    private Label? m_messageLabel, m_progressLabel;
    private ProgressBar? m_loadingSlider;

    public void SetProgress(float progress)
    {
        m_loadingSlider.Fill(progress);
        // The cast drops decimals: 0.996 shows 99.
        m_progressLabel.Print(Utils.Format("{0}", (int)(progress * 100)));
    }

    public void SetMessage(string message)
    {
        m_messageLabel.Print(message);
    }
}
