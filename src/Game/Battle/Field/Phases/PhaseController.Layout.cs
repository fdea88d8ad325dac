/*
 * Turns the rows of a stage's XML layout into units, or into counts per unit id. Initialize runs
 * DeployRuntimeNPC after OnCreate has collected the phases, because rows find their phase by id,
 * and before it initializes those phases. CountUnits needs no controller: it works on the rows
 * alone, and a row with TOTAL 0 or 1 counts as one unit. Both get their rows from ReadRows, which
 * parses the layout anew on each call.
 */
using System.Text;
using System.Xml;
using System.Xml.Linq;
using OVMod.Data;
using OVMod.Entity.Group;
using static OVMod.Data.Util;

namespace OVMod.Field;

// Creates the units of a stage from its layout file.
public partial class PhaseController
{
    /// <summary>The bundle of the layout files.</summary>
    private const string Levels = "program/levels";

    public static string GetPathName(Stage stage) => "Level/" + stage.Scene;

    /// <summary>Creates the units of the stage's difficulty in their phases. Rows that name an unknown phase or group are skipped.</summary>
    public void DeployRuntimeNPC(Stage stage)
    {
        foreach (var row in ReadRows(stage, "NPC"))
        {
            // The difficulty is compared first, so phases are searched only for rows that belong
            // to this stage. A null from either lookup skips the row.
            if (IntegerAttr(row, "DIFF", 0) != stage.Diff || FindPhase(IntegerAttr(row, "PHASE", 0))?.GetDiffFilter(stage.Diff) is not { } holder)
                continue;
            var id = StringAttr(row, "NPC_ID", "");
            var name = StringAttr(row, "NPC_NAME", "") is { Length: > 0 } own ? own : id;
            var place = new Vector3(SingleAttr(row, "NPC_PX", 0), SingleAttr(row, "NPC_PY", 0), SingleAttr(row, "NPC_PZ", 0));
            var turn = new Vector3(SingleAttr(row, "NPC_RX", 0), SingleAttr(row, "NPC_RY", 0), SingleAttr(row, "NPC_RZ", 0));
            if (StringAttr(row, "GROUP_NAME", "") is not { Length: > 0 } group)
                ActorGroup.Register(stage, holder.Node, name, id, place, turn);
            else
                holder.GetGroup(group, StringAttr(row, "GROUP_TYPE", ""), StringAttr(row, "GROUP_TARGET", ""), IntegerAttr(row, "GROUP_LAYER", 0), SingleAttr(row, "GROUP_VALUE", 0))
                    ?.Register(stage, name, id, place, turn);
        }
    }

    /// <summary>Counts the enemies of each kind in a stage, including those that spawners add.</summary>
    public static Dictionary<string, int> CountUnits(Stage stage) =>
        ReadRows(stage, "NPC").Where(row => IntegerAttr(row, "DIFF", 0) == stage.Diff && !StringAttr(row, "NPC_ID", "").StartsWith("item-", StringComparison.Ordinal))
            .Concat(ReadRows(stage, "STREAM"))
            .GroupBy(static row => StringAttr(row, "NPC_ID", "")).ToDictionary(static kind => kind.Key, static kind => kind.Sum(static row => Math.Max(1, IntegerAttr(row, "TOTAL", 0))));

    /// <summary>
    /// An unreadable or malformed layout gives an empty sequence, so callers deploy or count
    /// nothing instead of failing.
    /// </summary>
    private static IEnumerable<XElement> ReadRows(Stage stage, string kind)
    {
        if (!Boot.Settings.Content.TryRead($"{Levels}:{GetPathName(stage)}", out var bytes, ".xml"))
            return [];
        try
        {
            // GetString keeps a byte order mark, which Parse would reject as text before the root,
            // hence the trim. Parsing happens here and not during enumeration, so the catch below
            // sees its errors.
            return XDocument.Parse(Encoding.UTF8.GetString(bytes.Span).TrimStart('\uFEFF')).Descendants(kind);
        }
        catch (XmlException e)
        {
            Logger.Error($"{GetPathName(stage)} cannot be read: {e.Message}");
            return [];
        }
    }
}
