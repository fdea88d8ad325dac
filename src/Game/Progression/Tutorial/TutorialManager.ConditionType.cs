namespace OVMod.SubSystem;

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
