namespace OVMod.Engine.Ui;

/// <summary>
/// Clicks and keys that come while input is switched off, as it is until the server has answered. A player does not notice a short
/// answer, and goes on. So each of these presses waits its turn, and counts if its control still does what it did then.
/// </summary>
internal static class LateClicks
{
    private readonly record struct Click(Reading.Offer Offer, double SeenAt, double At);

    /// <summary>After so many seconds the player has noticed that he must wait.</summary>
    private const double Unnoticed = 0.6;

    /// <summary>After so many seconds a click has no effect any more, because the player may have changed his mind.</summary>
    private const double LongestWait = 1;

    private static readonly Queue<Click> s_clicks = new();

    /// <summary>When input was on last.</summary>
    private static double s_onAt;

    /// <summary>Keeps a click that was meant for what a control offered.</summary>
    public static void Add(in Reading.Offer offer)
    {
        if (Pointer.Clock <= s_onAt + Unnoticed)
            s_clicks.Enqueue(new Click(offer, Reading.Now, Pointer.Clock));
    }

    /// <summary>Tells the controls of their clicks. When one of them sends a request, the rest wait for its answer.</summary>
    public static void Step()
    {
        if (!Pointer.MouseOn)
            return;
        s_onAt = Pointer.Clock;
        while (Pointer.MouseOn && s_clicks.TryDequeue(out var click))
        {
            if (click.Offer.Control is not { } control || Pointer.Clock > click.At + LongestWait || !click.Offer.HoldsSince(click.SeenAt) || !Picker.Reaches(control))
                continue;
            Pointer.TellPress(control, true);
            Pointer.TellPress(control, false);
            Pointer.TellClick(control, click.At);
        }
    }

    public static void Clear()
    {
        s_clicks.Clear();
        s_onAt = Pointer.Clock;
    }
}
