/*
 * Shows a voyage result in two steps. SetEvent finds it by id, passes its title and rewards to the
 * base and keeps the comment; OnOpened then prints the comment and restarts the typewriter.
 * SetEvent must therefore run before the dialog has opened.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI.RvR;

/// <summary>What the battleship met on its way, and what that has brought.</summary>
public class VoyageResultDialog : RewardDialog
{
    private Label? m_commentLabel;
    private Typewriter? m_typeWriter;
    private string m_message = "";

    public RvRVoyageResult? VoyageResult { get; private set; }

    public void SetEvent(string id, SAsset? rewards)
    {
        VoyageResult = RvRVoyageResultTable.Instance.Find(id);
        // An unknown id is logged, and the title, rewards and comment stay as they were.
        if (VoyageResult is null)
        {
            Logger.Error("Invalid voyage result - id: " + id);
            return;
        }
        m_message = TextTable.Localization(VoyageResult.Comment);
        SetRewards(TextTable.Localization(VoyageResult.Title), rewards ?? default);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_commentLabel.Print("");
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        m_commentLabel.Print(m_message);
        m_typeWriter.OrNull()?.ResetToBeginning();
    }
}
