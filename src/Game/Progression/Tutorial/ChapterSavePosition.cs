namespace OVMod.SubSystem.Tutorial;

/// <summary>When a chapter counts as done for good.</summary>
public enum ChapterSavePosition
{
    START,
    END,
    NONE,
}
