namespace OVMod.ContentBuilder.Sound;

internal static class Pitch
{
    private const string Letters = "C D EF G A B";

    /// <summary>
    /// Converts a note's name into its number: "Bb3" is 58, and middle C (C4) is 60. A name without an octave gives a number
    /// from 0 to 11.
    /// </summary>
    public static int Number(string name)
    {
        var number = Letters.IndexOf(name[0]);
        if (number < 0 || name[0] == ' ')
            throw new FormatException($"\"{name}\" is no note");
        var i = 1;
        for (; i < name.Length && name[i] is '#' or 'b'; i++)
            number += name[i] == '#' ? 1 : -1;
        if (i == name.Length)
            return (number + 12) % 12;
        return int.TryParse(name.AsSpan(i), out var octave) ? number + 12 * (octave + 1) : throw new FormatException($"\"{name}\" is no note");
    }

    public static double Hertz(double number) => 440 * Math.Pow(2, (number - 69) / 12);

    public static double Of(string name) => Hertz(Number(name));
}
