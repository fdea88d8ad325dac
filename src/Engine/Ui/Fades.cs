/*
 * Keeps one list of running fades and moves them all on in Step, which writes each widget's new
 * value. Begin, ColorTo and AlphaTo start a fade from what the widget shows at that moment, so a
 * change of mind halfway goes on without a jump. A widget has at most one fade of each kind, since
 * Add first removes the former one.
 */
namespace OVMod.Engine.Ui;

/// <summary>The short colour changes of controls: hover, press, ticks. On real time, at the display's rate.</summary>
internal static class Fades
{
    private enum What { Sprite, Color, Alpha }

    private struct Fade
    {
        public Widget? Widget;
        public What What;
        /// <summary>
        /// An alpha fade uses only the A of both.
        /// </summary>
        public Color From, To;
        public float Time, Length;
    }

    private static readonly List<Fade> s_all = [];

    /// <summary>Lets a sprite's former picture fade away.</summary>
    public static void Begin(Sprite sprite, float seconds) => Add(new Fade { Widget = sprite, What = What.Sprite, From = Color.White, To = Color.Clear, Length = seconds });

    /// <summary>Fades a widget's colour to another one.</summary>
    public static void ColorTo(Widget widget, Color to, float seconds)
    {
        // Setting the colour at once also keeps a length of 0 out of the division in Step. Below,
        // a widget that already has the wanted colour may still be fading elsewhere; Stop ends
        // that.
        if (seconds <= 0 || !widget.Node.IsActive)
        {
            Stop(widget, What.Color);
            widget.Color = to;
        }
        else if (widget.Color != to || Stop(widget, What.Color))
            Add(new Fade { Widget = widget, What = What.Color, From = widget.Color, To = to, Length = seconds });
    }

    /// <summary>Fades a widget and all below it.</summary>
    public static void AlphaTo(Widget widget, float to, float seconds)
    {
        Stop(widget, What.Alpha);
        if (seconds <= 0 || !widget.Node.IsActive)
            widget.Alpha = to;
        else if (widget.Alpha != to)
            Add(new Fade { Widget = widget, What = What.Alpha, From = new Color(0, 0, 0, widget.Alpha), To = new Color(0, 0, 0, to), Length = seconds });
    }

    private static bool Stop(Widget widget, What what)
    {
        for (var i = 0; i < s_all.Count; i++)
            if (s_all[i].Widget == widget && s_all[i].What == what)
            {
                s_all.RemoveAt(i);
                return true;
            }
        return false;
    }

    private static void Add(Fade fade)
    {
        Stop(fade.Widget!, fade.What);
        s_all.Add(fade);
    }

    public static void Step(float seconds)
    {
        // Runs backwards because a finished fade is replaced by the last one, which has already
        // had its step.
        for (var i = s_all.Count - 1; i >= 0; i--)
        {
            var fade = s_all[i];
            fade.Time += seconds;
            // Fade is a struct, so the advanced copy must be stored back.
            s_all[i] = fade;
            // With a length of 0.08, 0.02 seconds give 0.25; a late step stops at 1.
            var share = Math.Min(1, fade.Time / fade.Length);
            if (fade.Widget.Alive())
            {
                if (fade.What == What.Sprite)
                    ((Sprite)fade.Widget).FadeOld(1 - share);
                else if (fade.What == What.Color)
                    fade.Widget.Color = Color.Lerp(fade.From, fade.To, share);
                else
                    fade.Widget.Alpha = fade.From.A + (fade.To.A - fade.From.A) * share;
            }
            if (share < 1 && fade.Widget.Alive())
                continue;
            s_all[i] = s_all[^1];
            s_all.RemoveAt(s_all.Count - 1);
        }
    }

    public static void Clear() => s_all.Clear();
}
