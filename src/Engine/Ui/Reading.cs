using System.Text;

namespace OVMod.Engine.Ui;

/// <summary>Something that opens over what the player is looking at, such as a message.</summary>
public interface INews
{
    /// <summary>Since when it can be seen, by <see cref="Reading.Now"/>. Null for what the player has opened to stay there, such as a page.</summary>
    double? SeenSince { get; }
}

/// <summary>
/// Decides which presses count, for the mouse, the keys and Esc alike. A press is meant for what the player has seen, so:
/// <list type="bullet">
/// <item>Tabs, lists and the ways between pages react at once.</item>
/// <item>A box that has just opened takes no press that was already on its way.</item>
/// <item>A button with <see cref="Button.Costs"/> takes only a press that comes after a look at it.</item>
/// <item>The other half of a double click, and each further press of a hand that hammers, is for the control that took the first
/// one. But a box that only tells something lets also such a hand pass, once it has been there for a moment.</item>
/// </list>
/// </summary>
public static class Reading
{
    /// <summary>
    /// Nobody answers faster than this to what he sees. Quicker presses of one key, or at one place, are one run, and two quicker
    /// clicks on one object are a double click.
    /// </summary>
    public const double Reaction = 0.25;

    /// <summary>Seconds until the player has read what a button costs.</summary>
    private const double Price = 0.45;

    /// <summary>The same where he was pressing already: for so long, neither the button nor his hand may have moved.</summary>
    private const double Pause = 0.6;

    /// <summary>After so many seconds a box that only tells something also takes a press of a run.</summary>
    private const double Told = 1;

    /// <summary>The longest time that one picture counts. During a load nobody can read.</summary>
    private const float LongestPicture = 0.25f;

    private const double Never = double.NegativeInfinity;

    /// <summary>
    /// What a press of a control does, as far as the player can see: the control, how often its list has been laid out, and the
    /// texts on it if it costs something, such as its price.
    /// </summary>
    internal readonly record struct Offer(Node? Control, int Layouts, string Texts)
    {
        public static Offer Of(Node control) =>
            new(control, control.GetAbove<WrapList>()?.Layouts ?? 0, control.Get<Button>() is { Costs: true } ? TextsOn(control) : "");

        /// <summary>Whether the control has been there since then and still does the same.</summary>
        public bool HoldsSince(double time) => Control.Alive() && SeenSinceOf(Control) <= time && Of(Control) == this;
    }

    /// <summary>The presses of one key, or those at one place.</summary>
    internal struct Hand()
    {
        /// <summary>What the last press that counted was for.</summary>
        private Offer m_taken;

        /// <summary>When that was, or when the run began if nothing in it has counted.</summary>
        private double m_since = Never;
        private double m_last = Never, m_pause;

        /// <summary>Whether the last press came too soon after the one before to answer what that one did.</summary>
        public readonly bool IsHasty => m_pause <= Reaction;
        public readonly bool HasRested => Now - m_last > Reaction;

        public void Press() => (m_pause, m_last) = (Now - m_last, Now);

        /// <summary>Whether the press counts for the control that it meets.</summary>
        public bool Takes(Node target)
        {
            var counts = Takes(target, m_pause);
            if (counts || m_pause > Reaction)
                (m_taken, m_since) = (counts ? Offer.Of(target) : default, Now);
            return counts;
        }

        /// <summary>Whether a press would count now.</summary>
        public readonly bool WouldTake(Node target) => Takes(target, Now - m_last);

        private readonly bool Takes(Node target, double pause)
        {
            if (target == m_taken.Control && m_taken.HoldsSince(m_since))
                return true;
            var seen = SeenSinceOf(target);
            if (target.Get<Button>() is { Costs: true })
                return IsOver(double.IsInfinity(pause) ? Price : Pause, Math.Min(pause, Now - seen));
            var news = target.GetAbove<INews>();
            if (pause > Reaction)
                return IsOver(Reaction, Now - (news?.SeenSince ?? (double.IsInfinity(pause) ? Never : seen)));
            var isAnswering = m_taken.Control.OrNull()?.GetAbove<INews>() == news;
            return news?.SeenSince is { } shown && IsOver(Told, Now - (isAnswering ? shown : Math.Max(shown, m_since))) && !Asks(news);
        }
    }

    private static readonly Hand[] s_keys = new Hand[Keyboard.KeyCount];

    /// <summary>Seconds for which the player could see pictures.</summary>
    public static double Now { get; private set; }

    internal static void Step(float seconds) => Now += Math.Min(seconds, LongestPicture);

    internal static void Press(Key key) => s_keys[(int)key].Press();

    /// <summary>Whether the last press of a key came too soon after the one before to answer what that one did.</summary>
    public static bool IsHasty(Key key) => s_keys[(int)key].IsHasty;

    /// <summary>Whether a press of a key would come so late by now that it is not hasty.</summary>
    public static bool HasRested(Key key) => s_keys[(int)key].HasRested;

    /// <summary>Whether the last press of a key counts for the control or box that it meets.</summary>
    public static bool Takes(Key key, Node target) => s_keys[(int)key].Takes(target);

    /// <summary>Whether a press of a key would count for this control or box now.</summary>
    public static bool WouldTake(Key key, Node target) => s_keys[(int)key].WouldTake(target);

    /// <summary>Whether a click would count for this control now.</summary>
    public static bool WouldTake(Node target) => new Hand().WouldTake(target);

    /// <summary>Makes a control new to the player if its texts are no longer these, because its next press does something else than the last one.</summary>
    public static void Renew(Node? target, string textsBefore)
    {
        if (target.OrNull()?.Get<TouchBox>() is { } box && TextsOn(target) != textsBefore)
            box.SeenSince = Now;
    }

    /// <summary>The texts on a control, by which the player knows what it does.</summary>
    public static string TextsOn(Node? target)
    {
        var texts = new StringBuilder();
        foreach (var label in target.OrNull()?.GetAllBelow<Label>() ?? [])
            texts.Append(label.Text).Append('\n');
        return texts.ToString();
    }

    internal static void Clear()
    {
        Array.Fill(s_keys, new Hand());
        Now = 0;
    }

    private static bool IsOver(double wanted, double seconds) => seconds >= wanted - 0.001;

    private static double SeenSinceOf(Node target) => target.Get<TouchBox>()?.SeenSince ?? Never;

    /// <summary>Whether a box asks for something that costs.</summary>
    private static bool Asks(INews news)
    {
        foreach (var button in ((Component)news).Node.EachBelow<Button>())
            if (button.Costs)
                return true;
        return false;
    }
}
