namespace OVMod.Data;

/// <summary>
/// Korean particles follow the sound before them. Where that sound is a value's, a text holds both forms, as in
/// "{0}을(를)", and the right one is chosen once the value is known.
/// </summary>
public static class Particles
{
    private const int FinalSounds = 28, FinalL = 8;

    /// <summary>How the digits 0 to 9 are read.</summary>
    private const string Digits = "영일이삼사오육칠팔구";

    private static readonly string[] s_romanDigits = ["X", "I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX"];

    private static readonly (string Both, string AfterConsonant, string AfterVowel)[] s_forms =
        [("이(가)", "이", "가"), ("은(는)", "은", "는"), ("을(를)", "을", "를"), ("과(와)", "과", "와"), ("(으)로", "으로", "로")];

    /// <summary>The format with its particles chosen. After Latin letters both forms stay, since their sound is unknown.</summary>
    public static string Choose(string format, ReadOnlySpan<object?> values)
    {
        foreach (var (both, afterConsonant, afterVowel) in s_forms)
        {
            for (var at = 0; (at = format.IndexOf(both, at, StringComparison.Ordinal)) >= 0; at++)
            {
                if (FinalSound(string.Format(Utils.Culture, format[..at], values)) is not { } final)
                    continue;
                var isVowel = final == 0 || final == FinalL && both[0] == '(';
                format = format[..at] + (isVowel ? afterVowel : afterConsonant) + format[(at + both.Length)..];
            }
        }
        return format;
    }

    /// <summary>The number of the last syllable's final consonant, 0 for none. Colour codes and closing marks have no sound.</summary>
    private static int? FinalSound(ReadOnlySpan<char> text)
    {
        while (text is [.., ']' or ')' or '"' or '\'' or '”' or '’' or '」' or '』' or ' '])
            text = text[..(text[^1] == ']' ? Math.Max(text.LastIndexOf('['), 0) : text.Length - 1)];
        if (Array.IndexOf(s_romanDigits, text[(text.LastIndexOf(' ') + 1)..].ToString()) is >= 0 and var number)
            text = Digits.AsSpan(number, 1);
        return text switch
        {
            [.., >= '가' and <= '힣' and var syllable] => (syllable - '가') % FinalSounds,
            [.., >= '0' and <= '9' and var digit] => (Digits[digit - '0'] - '가') % FinalSounds,
            _ => null,
        };
    }
}
