namespace OVMod.SubSystem.Tutorial
{
    /// <summary>When a chapter counts as done for good.</summary>
    public enum ChapterSavePosition
    {
        START,
        END,
        NONE,
    }

    /// <summary>What a guide step does.</summary>
    public enum GuideType
    {
        GENERAL,
        SCENE,
        INDICATOR,
        OPEN_DIALOG,
        CLOSE_DIALOG,
        WAITING,
        TIP_INDICATOR,
        PAGE,
        UPDATE_FUNCTIONS,
        EXPLAIN,
        _UNKNOWN,
    }
}

namespace OVMod.SubSystem
{
    public partial class TutorialManager
    {
        /// <summary>What must hold before a chapter starts.</summary>
        public enum ConditionType
        {
            STAGE,
            CHAPTER,
            PLAYER_LEVEL,
            _NONE,
        }
    }
}
