using System.Globalization;
using OVMod.Engine.Text;

namespace OVMod;

/// <summary>The player's language. It is saved as a number, so the numbers must keep their meaning.</summary>
public partial class App
{
    public const int English = 10, Korean = 23;

    private const int Unknown = 42;

    /// <summary>The language code for each language number; some numbers share a code.</summary>
    private static readonly string[] s_codes =
    [
        "af", "ar", "eu", "be", "bg", "ca", "zh", "cs", "da", "nl", "en", "et", "fo", "fi", "fr", "de", "el", "he", "hu", "is", "id",
        "it", "ja", "kr", "lv", "lt", "no", "pl", "pt", "ro", "ru", "en", "sk", "sl", "es", "sv", "th", "tr", "uk", "vi", "zh", "zh", "en",
    ];

    /// <summary>A change takes effect with the next start. Korean counts as English while this computer has no font for it.</summary>
    public static int Language
    {
        get => Prefs.GetInt(Prefs.Type.System, "LANGUAGE", DeviceLanguage) is var chosen && chosen == Korean && !FontLibrary.HasHangul ? English : chosen;
        set
        {
            if (value != Language)
                Prefs.SetInt(Prefs.Type.System, "LANGUAGE", value);
        }
    }

    public static string LanguageCode => Language is >= 0 and < Unknown and var number ? s_codes[number] : "en";

    /// <summary>Sets the language by its two-letter code, before the first scene; an unknown code changes nothing.</summary>
    public static void ChooseLanguage(string code)
    {
        if (Array.IndexOf(s_codes, code) is >= 0 and var number)
            Language = number;
        OVMod.Language.Code = LanguageCode;
    }

    /// <summary>Does nothing: a change takes effect with the next start.</summary>
    public static void ApplyLanguage(bool isInit) { }

    private static int DeviceLanguage
    {
        get
        {
            var device = CultureInfo.InstalledUICulture;
            return device.TwoLetterISOLanguageName switch
            {
                "ko" => Korean,
                "nb" or "nn" => 26,
                "zh" => device.Name.Contains("Hant", StringComparison.Ordinal) || device.Name is "zh-TW" or "zh-HK" ? 41 : 40,
                "sr" or "hr" or "bs" => 31,
                "iv" => English,
                var code => Array.IndexOf(s_codes, code) is >= 0 and var number ? number : Unknown,
            };
        }
    }
}
