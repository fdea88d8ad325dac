namespace OVMod.ContentBuilder.Sound.Music;

/// <summary>A chord by its name ("Dm9", "F/A"): its tones above the root, and the bass.</summary>
internal sealed record Chord(string Name, int Root, int[] Tones, int Bass)
{
    private static readonly Dictionary<string, int[]> s_kinds = new()
    {
        [""] = [0, 4, 7],
        ["m"] = [0, 3, 7],
        ["5"] = [0, 7],
        ["6"] = [0, 4, 7, 9],
        ["m6"] = [0, 3, 7, 9],
        ["7"] = [0, 4, 7, 10],
        ["m7"] = [0, 3, 7, 10],
        ["maj7"] = [0, 4, 7, 11],
        ["7b9"] = [1, 4, 7, 10],
        ["9"] = [2, 4, 7, 10],
        ["m9"] = [2, 3, 7, 10],
        ["maj9"] = [2, 4, 7, 11],
        ["add9"] = [0, 2, 4, 7],
        ["madd9"] = [0, 2, 3, 7],
        ["sus2"] = [0, 2, 7],
        ["sus4"] = [0, 5, 7],
        ["7sus4"] = [0, 5, 7, 10],
        ["9sus4"] = [2, 5, 7, 10],
        ["dim"] = [0, 3, 6],
        ["m7b5"] = [0, 3, 6, 10],
        ["aug"] = [0, 4, 8],
        ["maj7#11"] = [0, 4, 6, 11],
        ["5add9"] = [0, 2, 7],
    };

    public static Chord Parse(string name)
    {
        var slash = name.IndexOf('/');
        var upper = slash < 0 ? name : name[..slash];
        var letter = upper.Length > 1 && upper[1] is '#' or 'b' ? 2 : 1;
        var root = Pitch.Number(upper[..letter]);
        if (!s_kinds.TryGetValue(upper[letter..], out var tones))
            throw new FormatException($"Unknown chord \"{name}\"");
        return new(name, root, tones, slash < 0 ? root : Pitch.Number(name[(slash + 1)..]));
    }

    /// <summary>The bass note, between A1 and G#2. It is low but audible on small speakers.</summary>
    public int Low => 33 + (Bass - 33 % 12 + 12) % 12;

    /// <summary>The tone of the chord that is about a fifth above the bass.</summary>
    public int Fifth => Low + new[] { 7, 8, 9, 6, 5 }.First(up => Tones.Any(tone => (Root + tone - Low - up) % 12 == 0));
}
