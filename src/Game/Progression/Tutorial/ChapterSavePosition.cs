namespace OVMod.SubSystem.Tutorial;

/// <summary>When a chapter is saved on the server.</summary>
public enum ChapterSavePosition
{
    START,
    END,
    NONE,
}
