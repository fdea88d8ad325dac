namespace OVMod.Engine.Ui;

/// <summary>Something that opens over what the player is looking at, such as a message.</summary>
public interface INews
{
    /// <summary>Since when it can be seen, by <see cref="Reading.Now"/>. Null for what the player has opened to stay there, such as a page.</summary>
    double? SeenSince { get; }
}

/// <summary>
/// Decides which presses count, for the mouse, the keys and Esc alike:
/// <list type="bullet">
/// <item>Tabs, lists and the ways between pages react at once. A box that has just opened does not.</item>
/// <item>A button with <see cref="Button.Costs"/> takes a press as soon as the player can have read it.</item>
/// <item>Hammering is for the control that took its first press. A box that has been there for a second takes it too, but never a
/// button that costs something.</item>
/// </list>
/// </summary>
public static class Reading
{
    /// <summary>
    /// Nobody answers faster than this to what he sees. Quicker presses of one key, or at one place, are hammering, and two quicker
    /// clicks on one object are a double click.
    /// </summary>
    public const double Reaction = 0.25;

    /// <summary>Seconds until the player has read what a button costs; the second where he was pressing already.</summary>
    private const double Price = 0.45, PriceBetween = 0.6;

    /// <summary>After so many seconds a box takes hammering.</summary>
    private const double Told = 1;

    /// <summary>The presses of one key, or those at one place.</summary>
    internal struct Hand()
    {
        /// <summary>The control that took the last press, and when a press was last taken.</summary>
        private Node? m_taken;
        private double m_takenAt = double.NegativeInfinity;
        private double m_last = double.NegativeInfinity, m_pause;

        /// <summary>Whether the last press came too soon after the one before to answer what that one did.</summary>
        public readonly bool IsHasty => m_pause <= Reaction;
        public readonly bool HasRested => Now - m_last > Reaction;

        public void Press() => (m_pause, m_last) = (Now - m_last, Now);

        /// <summary>Whether the press counts for the control that it meets.</summary>
        public bool Takes(Node target)
        {
            var counts = Takes(target, m_pause);
            if (counts)
                (m_taken, m_takenAt) = (target, Now);
            else if (!IsHasty)
                m_taken = null;
            return counts;
        }

        /// <summary>Whether a press would count now.</summary>
        public readonly bool WouldTake(Node target) => Takes(target, Now - m_last);

        private readonly bool Takes(Node target, double pause)
        {
            var isHasty = pause <= Reaction;
            var seen = Now - (target.Get<TouchBox>()?.SeenSince ?? double.NegativeInfinity);
            if (target.Get<Button>() is { Costs: true })
            {
                if (target != m_taken)
                    seen = Math.Min(seen, Now - m_takenAt); // what took that press lay over the button until then
                return !isHasty && IsOver(double.IsInfinity(pause) ? Price : PriceBetween, seen);
            }
            if (isHasty && target == m_taken && seen > pause)
                return true;
            return target.GetAbove<INews>()?.SeenSince is { } shown ? IsOver(isHasty ? Told : Reaction, Now - shown) : !isHasty;
        }
    }

    private static readonly Hand[] s_keys = new Hand[Keyboard.KeyCount];

    /// <summary>Seconds for which the player could see pictures.</summary>
    public static double Now { get; private set; }

    /// <summary>Counts the time of a picture. During a long one, as while something loads, nobody can read.</summary>
    internal static void Step(float seconds) => Now += Math.Min(seconds, Reaction);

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
    public static string TextsOn(Node? target) => string.Join('\n', target.OrNull()?.GetAllBelow<Label>().Select(static label => label.Text) ?? []);

    internal static void Clear()
    {
        Array.Fill(s_keys, new Hand());
        Now = 0;
    }

    private static bool IsOver(double wanted, double seconds) => seconds >= wanted - 0.001;
}
