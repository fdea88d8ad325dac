/*
 * Stops game time and announces the pause when created, and undoes both in Close. A choice to
 * leave is first only stored in m_exitOption. OnClosed turns it into a message once the dialog has
 * closed, so its receivers run with the time scale already restored.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Pauses the battle until the player continues or leaves.</summary>
public class PauseDialog : Dialog
{
    public enum EXIT_OPTION { NONE = 0, EXIT = 1, EXIT_TO_MAINMENU = 2 }

    private EXIT_OPTION m_exitOption;
    /// <summary>
    /// Read before the scale is set to 0, so a battle that ran at 2 resumes at 2, not 1.
    /// </summary>
    private float m_befTimeScale = 1;
    private string? m_exitConfirmMessasge;
    private Label? m_labelPrice;
    private Button? m_leaveButton;

    /// <summary>Sets the id of a question to ask before the player leaves, or null, and of the text that says what leaving costs.</summary>
    public void SetExitConfirmMessage(string? textId, string priceId)
    {
        m_exitConfirmMessasge = textId;
        m_leaveButton.OrNull()?.Costs = textId is null;
        m_labelPrice.Print(priceId.Length > 0 ? TextTable.Localization(priceId) : "");
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_befTimeScale = GameTime.Scale;
        GameTime.Scale = 0;
        Bus.Send<bool>(Message.SYSTEM_PLAY_PAUSE, true);
        Bus.Listen(Message.LEVEL_END, Close);
    }

    public void OnResume() => Close();

    public void OnExit()
    {
        if (string.IsNullOrEmpty(m_exitConfirmMessasge))
            Leave(EXIT_OPTION.EXIT);
        else
            DialogManager.OptionalMessage(m_exitConfirmMessasge, () => Leave(EXIT_OPTION.EXIT));
    }

    public void OnExitToMainMenu() => Leave(EXIT_OPTION.EXIT_TO_MAINMENU);

    public void OnOptions() => DialogManager.OpenOption();

    public override void Close()
    {
        // LEVEL_END may call this while the dialog is already closing; the scale and the message
        // must not be repeated then.
        if (!IsClosing)
        {
            GameTime.Scale = m_befTimeScale;
            Bus.Send<bool>(Message.SYSTEM_PLAY_PAUSE, false);
        }
        base.Close();
    }

    private void Leave(EXIT_OPTION option)
    {
        m_exitOption = option;
        Close();
    }

    /// <summary>
    /// After OnResume or LEVEL_END the option is still NONE, and nothing is sent.
    /// </summary>
    protected override void OnClosed()
    {
        base.OnClosed();
        if (m_exitOption == EXIT_OPTION.EXIT)
            Bus.Send(Message.LEVEL_EXIT);
        else if (m_exitOption == EXIT_OPTION.EXIT_TO_MAINMENU)
        {
            // Cleared first, so receivers of the message already find null.
            Configure.LastPlayMode = null;
            Bus.Send(Message.EXIT_FROM_CURRENT_SCENE);
        }
    }
}
