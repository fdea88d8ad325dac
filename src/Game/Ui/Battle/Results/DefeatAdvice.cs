using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Shows on its label what would help a beaten player to win the stage.</summary>
public sealed class DefeatAdvice : Component
{
    private const int MostMaterials = 2;

    /// <summary>A won stage that is worth repeating, and the materials for the team's next upgrades that it drops.</summary>
    public readonly record struct Source(Stage Stage, IReadOnlyList<string> Materials);

    /// <summary>
    /// The last stage of the campaign that the player has won before the lost one and that drops what the team lacks, if
    /// possible one for the team's level. Units that cannot rise further without a promotion come first, then those of the
    /// lowest level. If nothing is lacking, it is the last stage that was won; null when there is none at all.
    /// </summary>
    public static Source? FindSource(LocalPlayer player, Stage lost)
    {
        var level = TeamOf(player)?.AverageLevel;
        var won = StageTable.Instance.GetStageList("PVE").TakeWhile(stage => stage != lost)
            .Where(static stage => stage.Emphasis != "BOSS" && PlayRecordManager.IsCompleted(stage)).Reverse()
            .OrderBy(stage => stage.NpcLevel > level).ToList();
        var lacking = Members(player).OrderByDescending(static unit => unit.IsPromotable).ThenBy(static unit => unit.Level)
            .SelectMany(unit => Recipes.Lacking(player, unit)).Distinct().ToList();
        foreach (var material in lacking)
            if (won.Find(stage => Drops(stage, material)) is { } source)
                return new Source(source, lacking.FindAll(id => Drops(source, id)));
        return won.Count > 0 ? new Source(won[0], []) : null;

        static bool Drops(Stage stage, string id) => StageRewardTable.Instance.GetRewardList(stage.Reward).Exists(article => article.Id == id);
    }

    protected override void OnStart()
    {
        if (Scene.Play.Instance.OrNull()?.StageInfo is not { } stage || PlayerManager.LocalPlayer is not { } player)
            return;
        var source = Members(player).TrueForAll(unit => Recipes.IsFullyGrown(player, unit)) ? null : FindSource(player, stage);
        Get<Label>()!.Text = string.Join('\n', Lines(player, stage, source));
    }

    private static Team? TeamOf(LocalPlayer player) => player.PreparedTeam ?? player.ActiveTeam;

    private static List<Instance.Character> Members(LocalPlayer player) => TeamOf(player)?.GetList() ?? [];

    /// <summary>What helps, one sentence a line.</summary>
    public static IEnumerable<string> Lines(LocalPlayer player, Stage lost, Source? source)
    {
        var team = Members(player);
        if (team.Find(static unit => unit.StatController.IsOtherWear(1)) is { } worn)
            yield return TextTable.Format("ADVICE_REPAIR", worn.Name);
        if (team.Find(static unit => unit.HasPlaceToFill) is { } bare)
            yield return TextTable.Format("ADVICE_EQUIP", bare.Name);
        else if (team.Find(unit => Recipes.CanGrow(player, unit)) is { } ready)
            yield return TextTable.Format("ADVICE_UPGRADE", ready.Name);
        if (Scene.Play.Instance.OrNull()?.DefeatReason == "DEFEAT_UNIT" && team.Exists(static unit => !unit.IsDie && unit.StatController.Life > unit.StatController.MaxLife / 2))
            yield return TextTable.Localization("ADVICE_EXCHANGE");
        var canLearn = team.Exists(static unit => !unit.IsNoLevel && unit.Level < unit.Reference?.MaxLevel);
        if (source is not null && !canLearn && team.Exists(static unit => unit.Reference is { IsPromotable: true }))
            yield return TextTable.Localization("ADVICE_PROMOTE");
        if (source is { Materials: [_, ..] materials })
            yield return TextTable.Format(canLearn ? "ADVICE_EARN_PARTS" : "ADVICE_PARTS", source.Value.Stage.Title, string.Join(", ", materials.Take(MostMaterials).Select(NameOf)));
        else if (source is not null && canLearn)
            yield return TextTable.Format("ADVICE_EARN", source.Value.Stage.Title);
        if (TeamOf(player)?.AverageLevel is { } level && level < lost.AdvisedLevel)
            yield return TextTable.Format("ADVICE_LEVEL", lost.AdvisedLevel, level);
    }

    private static string NameOf(string item) => ItemTable.Instance.Find(item)?.Name ?? item;
}
