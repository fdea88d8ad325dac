namespace OVMod.SubSystem.Tutorial;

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
