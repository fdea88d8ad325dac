/*
 * Holds a single stat and converts it between its forms: name, kind, number and display text.
 * Static tables made from the names in Type link these forms, with a kind's number as the index.
 * The Load methods read a table row, an XML element or a database record into a list in the order
 * of the kinds, leaving out absent and zero values. MakeString goes the other way and picks the
 * format by the kind's Shown attribute.
 */
using System.Data;
using System.Globalization;
using System.Reflection;
using System.Xml.Linq;

namespace OVMod.Stats;

/// <summary>One stat: a kind and its value. A stat that is created from a number also has that number as its maximum.</summary>
public sealed class Stats
{
    /// <summary>The code of the kind. Stats of the same name are merged.</summary>
    public readonly string m_name;
    /// <summary>
    /// The entry without a name keeps the default 0, which is MLI, so recognise it by its empty
    /// name and not by its kind.
    /// </summary>
    public readonly Type m_statType;
    public float m_curValue;
    public float m_maxValue;

    /// <summary>
    /// Static fields are initialised in the order of the text, and the three tables below read this
    /// one, so it must stay first. GetNames sorts by value and the kinds run from 0 without gaps,
    /// so index and number agree.
    /// </summary>
    private static readonly string[] s_names = Enum.GetNames<Type>()[..(int)Type._MAX];
    private static readonly Dictionary<string, Type> s_types = MakeTypes(StringComparer.Ordinal);
    /// <summary>
    /// Column names match in any letter case, while STR2TYPE needs the exact case.
    /// </summary>
    private static readonly Dictionary<string, Type> s_columns = MakeTypes(StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// A kind without the attribute makes the initialisation of this class fail, so the mistake
    /// shows at the first use and not only when that stat is displayed.
    /// </summary>
    private static readonly ShownAs[] s_forms = Array.ConvertAll(s_names, name =>
        typeof(Type).GetField(name)!.GetCustomAttribute<ShownAttribute>()?.Form
        ?? throw new InvalidOperationException($"The stat {name} does not say how its value is displayed: put [Shown(…)] before it in Type.cs."));

    /// <summary>An empty entry without a name.</summary>
    public Stats() => m_name = "";

    public Stats(string name, float value = 0)
    {
        m_name = name;
        m_statType = STR2TYPE(name);
        m_curValue = m_maxValue = value;
    }

    /// <summary>
    /// Takes the kind from the name and only the numbers from the other stat, which may be of
    /// another kind. Without a reference both numbers stay 0.
    /// </summary>
    public Stats(string name, Stats? refStat) : this(name)
    {
        if (refStat is null)
        {
            Logger.Error("OVStat::OVStat() - REFERENCE STAT IS NULL!!");
            return;
        }
        m_curValue = refStat.m_curValue;
        m_maxValue = refStat.m_maxValue;
    }

    public Stats(Type type, float value = 0)
    {
        m_name = TYPE2STR(type);
        m_statType = type;
        m_curValue = m_maxValue = value;
    }

    public Stats(Stats src)
    {
        m_name = src.m_name;
        m_statType = src.m_statType;
        m_curValue = src.m_curValue;
        m_maxValue = src.m_maxValue;
    }

    /// <summary>The text id of the stat's label.</summary>
    public string DisplayName => "STAT_" + m_name;

    public void Reset() => m_curValue = m_maxValue;

    /// <summary>
    /// Raises both numbers by the same fraction: at a rate of 0.5, 10 of 20 becomes 15 of 30.
    /// </summary>
    public void Upgrade(float rate)
    {
        m_curValue += m_curValue * rate;
        m_maxValue += m_maxValue * rate;
    }

    /// <summary>
    /// Takes the other stat's maximum as the rate, so a maximum of 0.2 raises this stat by a fifth.
    /// </summary>
    public void Upgrade(Stats? src)
    {
        if (src is not null)
            Upgrade(src.m_maxValue);
    }

    /// <summary>
    /// Does not compare the kinds; the caller must pass a matching stat.
    /// </summary>
    public void Sum(Stats src)
    {
        m_maxValue += src.m_maxValue;
        m_curValue += src.m_curValue;
    }

    /// <summary>
    /// The cast turns a negative number into a very large one, so one comparison covers both ends.
    /// Other values fall back to the enum's own text, such as _UNKNOWN.
    /// </summary>
    public static string TYPE2STR(Type type) => (uint)type < (uint)s_names.Length ? s_names[(int)type] : type.ToString();

    public static Type STR2TYPE(string? name) =>
        name is not null && s_types.TryGetValue(name, out var type) ? type : Type._UNKNOWN;

    /// <summary>Reads the stats from the stat columns of a table row, in the order of the kinds.</summary>
    public static List<Stats> Load(Data.Query row)
    {
        var found = new List<Stats>();
        for (var i = 0; i < row.ColumnCount; i++)
        {
            if (!s_columns.TryGetValue(row.ColumnName(i), out var type) || row.IsNull(s_names[(int)type]))
                continue;
            var value = (float)row.Double(s_names[(int)type]);
            if (value != 0)
                found.Add(new Stats(type, value));
        }
        // Columns may come in any order, so the list is sorted by kind.
        found.Sort(static (a, b) => a.m_statType.CompareTo(b.m_statType));
        return found;
    }

    /// <summary>Reads the stats from an XML element, whose children are named like the kinds.</summary>
    public static List<Stats> Load(XElement node)
    {
        var found = new List<Stats>();
        // Going through the kinds gives the right order without sorting. A child that is missing
        // or is not a number is skipped silently.
        for (var type = Type.MLI; type < Type._MAX; type++)
            if (float.TryParse(node.Element(TYPE2STR(type))?.Value, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) && value != 0)
                found.Add(new Stats(type, value));
        return found;
    }

    /// <summary>Reads the stats from a record of any other database.</summary>
    public static List<Stats> Load(IDataRecord record)
    {
        var found = new List<Stats>();
        // Text values are converted with the invariant culture; unlike in the XML reader, one that
        // is not a number throws.
        for (var i = 0; i < record.FieldCount; i++)
            if (s_columns.TryGetValue(record.GetName(i), out var type) && !record.IsDBNull(i)
                && Convert.ToSingle(record.GetValue(i), CultureInfo.InvariantCulture) is not 0f and var value)
                found.Add(new Stats(type, value));
        found.Sort(static (a, b) => a.m_statType.CompareTo(b.m_statType));
        return found;
    }

    public static string MakeString(Type type, float value, bool ignoreSign)
    {
        if (ignoreSign)
            value = Math.Abs(value);
        // A fraction of 0.125 is shown as 12.5 percent, and 5 in tenths as 5.0. A value outside
        // the kinds is shown in tenths.
        return ((uint)type < (uint)s_forms.Length ? s_forms[(int)type] : ShownAs.Tenths) switch
        {
            ShownAs.Whole => Utils.Format("{0:n0}", (int)MathF.Round(value, MidpointRounding.ToEven)),
            ShownAs.Percent => Utils.Format("{0:p1}", value),
            _ => Utils.Format("{0:#0.0}", value),
        };
    }

    public static string MakeString(Stats stat) => MakeString(stat.m_statType, stat.m_curValue, false);

    private static Dictionary<string, Type> MakeTypes(StringComparer comparer)
    {
        var types = new Dictionary<string, Type>(comparer);
        for (var i = 0; i < s_names.Length; i++)
            types.Add(s_names[i], (Type)i);
        return types;
    }
}
