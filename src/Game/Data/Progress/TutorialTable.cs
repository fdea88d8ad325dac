using OVMod.SubSystem;
using OVMod.SubSystem.Tutorial;

namespace OVMod.Data;

/// <summary>The chapters of the guided tutorial.</summary>
public sealed class TutorialTable : GenericTable<TutorialTable, TutorialTable.Chapter>
{
    public sealed class Chapter : Row
    {
        public override string? Key => Id;

        public string Id { get; private set; } = "";
        /// <summary>Whether the chapter starts only on request.</summary>
        public bool IsOptional { get; private set; }
        public bool Skipable { get; private set; }
        public ChapterSavePosition SavePosition { get; private set; } = ChapterSavePosition.NONE;
        /// <summary>The chapter that must be completed first.</summary>
        public string Required { get; private set; } = "";
        /// <summary>The scene it belongs to, in upper case.</summary>
        public string Scene { get; private set; } = "";
        public TutorialManager.ConditionType Condition { get; private set; } = TutorialManager.ConditionType._NONE;
        public string Param1 { get; private set; } = "";
        public string Param2 { get; private set; } = "";
        public string Next { get; private set; } = "";

        public override bool Load(Query row)
        {
            Id = row.String("_ID");
            IsOptional = row.String("_AUTO") == "FALSE";
            Skipable = row.IsTrue("_SKIP");
            SavePosition = row.Enum("_SAVE_POSITION", ChapterSavePosition.NONE);
            Required = row.String("_REQUIRED");
            Scene = row.String("_SCENE");
            Condition = row.Enum("_CONDITION", TutorialManager.ConditionType._NONE);
            Param1 = row.String("_PARAM_1");
            Param2 = row.String("_PARAM_2");
            Next = row.String("_NEXT");
            return true;
        }
    }

    public override string KeyField => "_ID";

    public List<Chapter> GetList() => All(null);

    /// <summary>The chapters that start by themselves in a scene, in their order.</summary>
    public List<Chapter> GetSequenceChapterList(string scene) => All("_AUTO = 'TRUE' AND _SCENE = ?1", scene);
}
