using System.Text.RegularExpressions;

namespace OVMod.Data;

/// <summary>Decides which names captains may not have. The game asks before it sends a name, and the server asks again.</summary>
public static partial class NameFilter
{
    /// <summary>What digits stand for in names such as "B1gShip".</summary>
    private const string Letters = "oizeasgtbg";

    /// <summary>
    /// True when the name is reserved, also with digits, or holds a rude word: as a word of its own, or at the beginning or
    /// the end. In the middle it is chance, as in many towns.
    /// </summary>
    public static bool IsForbidden(string name)
    {
        var plain = Digits().Replace(name, "");
        var spelled = string.Concat(name.Select(letter => char.IsAsciiDigit(letter) ? Letters[letter - '0'] : letter));
        return ForbiddenNameTable.Instance.IsForbidden(name) || ForbiddenNameTable.Instance.IsForbidden(plain)
            || ForbiddenWordTable.Instance.IsForbidden(Seams().Replace(name, " "))
            || HasRudeEdge(plain) || HasRudeEdge(spelled);
    }

    private static bool HasRudeEdge(string name) => Enumerable.Range(1, name.Length)
        .Any(length => ForbiddenWordTable.Instance.Find(name[..length]) is not null || ForbiddenWordTable.Instance.Find(name[^length..]) is not null);

    [GeneratedRegex(@"\d+")]
    private static partial Regex Digits();

    /// <summary>Digits, and the places where a capital letter follows a small one.</summary>
    [GeneratedRegex(@"\d+|(?<=\p{Ll})(?=\p{Lu})")]
    private static partial Regex Seams();
}
