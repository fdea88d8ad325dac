/*
 * Holds the single steps of the tutorial chapters and puts a chapter's steps together in order. A
 * step belongs to its chapter only through its id, the chapter's id plus a two-digit number. The
 * list is built by looking up those ids one after another, so the numbering of the ids decides
 * both order and length.
 */
using OVMod.SubSystem;
using OVMod.SubSystem.Tutorial;

namespace OVMod.Data;

/// <summary>The steps of the chapters.</summary>
public sealed class TutorialGuideTable : GenericTable<TutorialGuideTable, TutorialGuideTable.Guide>
{
    /// <summary>
    /// Ends the lookup even when more steps exist: a step numbered 51 is not reached.
    /// </summary>
    private const int MaxSteps = 50;

    /// <summary>What the indicator of a step points at.</summary>
    public enum IndicatorType
    {
        /// <summary>
        /// The member names are matched exactly against the text in the database, so renaming one
        /// makes rows that use it throw on load.
        /// </summary>
        STATIC,
        CHARACTER,
        ITEM,
        PLANET,
        BATTLE_POINT,
        SGW_SHIP_INFO,
        SGW_SHIP,
        SGW_SHIP_LOAD,
        SGW_SHIP_LOAD_UNIT,
        SGW_SHIP_POINT,
    }

    /// <summary>The corner or side of the text that lies at the indicator.</summary>
    public enum Pivot
    {
        TopLeft,
        Top,
        TopRight,
        Left,
        Center,
        Right,
        BottomLeft,
        Bottom,
        BottomRight,
    }

    public sealed class Guide : Row
    {
        public override string? Key => Id;

        public string Id { get; private set; } = "";
        /// <summary>
        /// Does not affect GetGuideList, which goes by the number in the id.
        /// </summary>
        public int Sequence { get; private set; }
        public string Text { get; private set; } = "";
        public GuideType Action { get; private set; } = GuideType._UNKNOWN;
        public IndicatorType InticatorType { get; private set; }
        public string IndicatorTarget { get; private set; } = "";
        public string Param1 { get; private set; } = "";
        public string Param2 { get; private set; } = "";
        public Pivot Anchor { get; private set; } = Pivot.Bottom;
        public bool EnableCover { get; private set; }
        /// <summary>Whether the step lasts until code asks for the next one.</summary>
        public bool IsManualType { get; private set; }

        public override bool Load(Query row)
        {
            Id = row.String("_ID");
            Sequence = row.Int("_SEQUENCE");
            Text = row.String("_TEXT");
            Action = row.Enum("_ACTION", GuideType._UNKNOWN);
            InticatorType = row.Enum("_INDICATOR_TYPE", IndicatorType.STATIC);
            IndicatorTarget = row.String("_INDICATOR");
            Param1 = row.String("_PARAM_1");
            Param2 = row.String("_PARAM_2");
            // An empty or missing anchor becomes Bottom, not the enum's zero value TopLeft; an
            // unknown name throws.
            Anchor = row.Enum("_ANCHOR", Pivot.Bottom);
            EnableCover = row.IsTrue("_ENABLE_COVER");
            IsManualType = row.IsTrue("_MANUAL");
            return true;
        }
    }

    public override string KeyField => "_ID";

    /// <summary>A chapter's steps 01, 02 and so on, up to the first missing number.</summary>
    public List<Guide> GetGuideList(string tutorialId)
    {
        var guides = new List<Guide>();
        // The count gives the next number: with two steps found, the third lookup for chapter X is
        // X_03. Steps 01, 02 and 04 therefore give a list of two.
        while (guides.Count < MaxSteps && Find($"{tutorialId}_{guides.Count + 1:00}") is { } guide)
            guides.Add(guide);
        return guides;
    }
}
