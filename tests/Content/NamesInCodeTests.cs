using System.Text.RegularExpressions;
using OVMod.Data;

namespace OVMod.Tests.Content;

/// <summary>Checks the names of texts, dialogs and assets in the code. The content build checks those in templates.</summary>
public sealed class NamesInCodeTests
{
    /// <summary>
    /// An upper-case literal. One that ends with an underscore, or that is joined to other text, is only a part of a name
    /// and not matched.
    /// </summary>
    private const string Name = @"(?<!\+ )""([A-Z][A-Z0-9_]*[A-Z0-9?])""(?! \+)";

    /// <summary>A bundle and a name, or a name in a call whose method knows the bundle.</summary>
    private const string Asset = @"(?:Create|Load|LoadAsset|Instantiate|AssetName)(?:<\w+>)?\(""([\w/]+)"", ""([\w-]+)""\)|(FXGenerate|PlayMusic)\(""(\w+)""";

    /// <summary>The first argument of a call, if it contains neither a comma nor another call.</summary>
    private const string FirstArgument = @"\(([^,()]*)[,)]";

    [Fact]
    public void Every_text_that_the_code_names_exists()
    {
        RealTables.Load();
        const string takers = @"(?:Localization|TextTable\.Format|AskRetry|Prompt\.Tell|GuideDialog\.Explain|SetMessage"
            + @"|DialogManager\.(?:Message|OptionalMessage|ConsumeMessage|Notice|Notification|NotiViweTime|OpenWaitingDialog))";
        AssertNone(Named($@"{takers}{FirstArgument}|(?:refusalText(?::| =) |(?=""MAIL_(?!DIALOG|UPDATED)|""OPTIONS_(?!DPAD)))(""\w+"")")
            .Where(named => !TextTable.IsValid(named.Name) && !TextTable.IsValid(named.Name + "_01"))); // a guide's pages are numbered
    }

    [Fact]
    public void Every_dialog_that_the_code_names_has_a_template()
    {
        var content = HeadlessGame.Content;
        AssertNone(Named($@"DialogManager\.Open(?:<[\w.]+>)?{FirstArgument}|(""\w+_DIALOG"")")
            .Where(named => named.File != "Message.cs") // keys of the message bus
            .Where(named => !content.Has("uipack:" + named.Name, ".xml") && !content.Has("program/ui:" + named.Name, ".xml")));
    }

    [Fact]
    public void Every_asset_that_the_code_names_exists()
    {
        var content = HeadlessGame.Content;
        AssertNone(from file in CodeFiles
                   from call in Regex.Matches(RealTables.Repository.ReadText(file), Asset)
                   let bundle = call.Groups[3].Value switch { "FXGenerate" => "system", "PlayMusic" => "bgm", _ => call.Groups[1].Value }
                   let asset = $"{bundle}:{call.Groups[2].Value}{call.Groups[4].Value}".ToLowerInvariant()
                   where !content.Has(asset)
                   select (Path.GetFileName(file), asset));
    }

    private static IEnumerable<string> CodeFiles => new[] { "src/Game", "src/Server", "src/Tools" }.SelectMany(static folder => RealTables.Repository.Files(folder, "*.cs"));

    private static void AssertNone(IEnumerable<(string File, string Name)> missing) =>
        Assert.True(!missing.Any(), string.Join('\n', missing.Distinct()));

    private static IEnumerable<(string File, string Name)> Named(string places) =>
        from file in CodeFiles
        from place in Regex.Matches(RealTables.Repository.ReadText(file), places)
        from name in Regex.Matches(Regex.Replace(place.Groups[1].Value + place.Groups[2].Value, @"(==|!=| is) ""\w+""", ""), Name)
        select (Path.GetFileName(file), name.Groups[1].Value);
}
