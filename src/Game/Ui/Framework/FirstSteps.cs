namespace OVMod.UI;

/// <summary>What a new captain goes through before the first day on board: the story, a name, a hand to steer with.</summary>
public static class FirstSteps
{
    /// <summary>Calls back once everything is done; at once when the captain has a name already.</summary>
    public static void Begin(Action completed)
    {
        if (PlayerManager.LocalPlayer is not { Name.Length: 0 })
        {
            completed();
            return;
        }
        if (DialogManager.Open<ExplainDialog>("EXPLAIN_DIALOG") is { } story)
        {
            story.SetMessage("STORY_INTRO");
            story.AddCloseCallback(() => AskName(completed));
        }
        else
            AskName(completed);
    }

    private static void AskName(Action completed)
    {
        if (DialogManager.Open<PlayerNameDialog>("PLAYER_NAME_DIALOG") is { } form)
            form.AddCloseCallback(() => AskHand(completed));
        else
            AskHand(completed);
    }

    private static void AskHand(Action completed)
    {
        if (DialogManager.Open<HandTypeSelectDialog>("HAND_TYPE_SELECT_DIALOG") is { } choice)
            choice.AddCloseCallback(completed);
        else
            completed();
    }
}
