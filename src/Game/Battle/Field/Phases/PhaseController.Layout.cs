using System.Globalization;
using System.Text;
using System.Xml;
using System.Xml.Linq;
using OVMod.Data;
using OVMod.Entity.Group;

namespace OVMod.Field;

// Who waits where in a stage: read from its layout file.
public partial class PhaseController
{
    /// <summary>The bundle of the layout files.</summary>
    private const string Levels = "program/levels";

    public static string GetPathName(Stage stage) => "Level/" + stage.Scene;

    /// <summary>Places the units of the stage's difficulty into their phases. A row that fits nowhere is left out.</summary>
    public void DeployRuntimeNPC(Stage stage)
    {
        foreach (var row in ReadRows(stage, "NPC"))
        {
            if (Number(row, "DIFF") != stage.Diff || FindPhase((int)Number(row, "PHASE"))?.GetDiffFilter(stage.Diff) is not { } holder)
                continue;
            var id = Text(row, "NPC_ID");
            var name = Text(row, "NPC_NAME") is { Length: > 0 } own ? own : id;
            var place = new Vector3(Number(row, "NPC_PX"), Number(row, "NPC_PY"), Number(row, "NPC_PZ"));
            var turn = new Vector3(Number(row, "NPC_RX"), Number(row, "NPC_RY"), Number(row, "NPC_RZ"));
            if (Text(row, "GROUP_NAME") is not { Length: > 0 } group)
                ActorGroup.Register(stage, holder.Node, name, id, place, turn);
            else
                holder.GetGroup(group, Text(row, "GROUP_TYPE"), Text(row, "GROUP_TARGET"), (int)Number(row, "GROUP_LAYER"), Number(row, "GROUP_VALUE"))
                    ?.Register(stage, name, id, place, turn);
        }
    }

    /// <summary>How many of each kind a stage sends against the player.</summary>
    public static Dictionary<string, int> CountUnits(Stage stage) =>
        ReadRows(stage, "NPC").Where(row => Number(row, "DIFF") == stage.Diff && Text(row, "GROUP_NAME") != "Ward" && !Text(row, "NPC_ID").StartsWith("item-", StringComparison.Ordinal))
            .Concat(ReadRows(stage, "STREAM"))
            .GroupBy(static row => Text(row, "NPC_ID")).ToDictionary(static kind => kind.Key, static kind => kind.Sum(static row => Math.Max(1, (int)Number(row, "TOTAL"))));

    private static IEnumerable<XElement> ReadRows(Stage stage, string kind)
    {
        if (!Boot.Settings.Content.TryRead($"{Levels}:{GetPathName(stage)}", out var bytes, ".xml"))
            return [];
        try
        {
            return XDocument.Parse(Encoding.UTF8.GetString(bytes.Span).TrimStart('\uFEFF')).Descendants(kind);
        }
        catch (XmlException e)
        {
            Logger.Error($"{GetPathName(stage)} cannot be read: {e.Message}");
            return [];
        }
    }

    private static string Text(XElement row, string name) => (string?)row.Attribute(name) ?? "";

    private static float Number(XElement row, string name) =>
        float.TryParse(Text(row, name), NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && float.IsFinite(number) ? number : 0;
}
