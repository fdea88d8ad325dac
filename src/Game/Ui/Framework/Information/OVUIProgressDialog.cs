/*
 * Shows a fraction as a bar and as a whole percentage, which is cut off, not rounded: 0.999 reads
 * 99%.
 */
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

/// <summary>A progress bar with its percentage.</summary>
public class OVUIProgressDialog : Dialog
{
    private Label? m_labelProgress;
    private ProgressBar? m_pbProgress;

    public void SetProgress(float progress)
    {
        m_pbProgress.Fill(progress);
        m_labelProgress.Print(Utils.Format("{0}%", (int)(progress * 100)));
    }
}
