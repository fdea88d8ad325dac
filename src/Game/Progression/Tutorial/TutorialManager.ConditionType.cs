namespace OVMod.SubSystem;

public partial class TutorialManager
{
    /// <summary>A condition for the start of a chapter.</summary>
    public enum ConditionType
    {
        STAGE,
        CHAPTER,
        PLAYER_LEVEL,
        _NONE,
    }
}
