namespace OVMod.Engine.Motion;

public enum ClipArgument : byte { None, Text, Float, Int, Sound }

/// <summary>Calls a method by name at a moment of a clip, on the components of the object that plays it, with at most one argument.</summary>
/// <param name="Text">The text argument, or "bundle:name" of a sound</param>
/// <param name="Number">The argument as a number</param>
public readonly record struct ClipEvent(float Time, string Function, ClipArgument Kind = ClipArgument.None, string Text = "", float Number = 0)
{
    public static ClipEvent OfText(float time, string function, string text) => new(time, function, ClipArgument.Text, text);

    public static ClipEvent OfFloat(float time, string function, float number) => new(time, function, ClipArgument.Float, "", number);

    public static ClipEvent OfInt(float time, string function, int number) => new(time, function, ClipArgument.Int, "", number);
}
