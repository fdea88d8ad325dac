using OVMod.Data;

namespace OVMod.Scene;

/// <summary>A battle.</summary>
public abstract partial class Play : Scene
{
    /// <summary>Told with the unit when a stage's boss starts.</summary>
    public const string MSG_WAKEUP_BOSS_ACTOR = "MSG_WAKEUP_BOSS_ACTOR";

    /// <summary>The running battle, if any.</summary>
    public static Play? Instance { get; protected set; }

    /// <summary>Units see enemies at any distance.</summary>
    public static bool GlobalVisibility { get; set; }

    /// <summary>The stage reserved for the next battle.</summary>
    public static Stage? Stage { get; set; }

    public static Stage? LastCompletedStage { get; set; }

    /// <summary>A technique with a camera shot of its own starts or ends.</summary>
    public virtual void JimmyJibControl(Cam.Jimmyjib? jimmyJib, bool active) { }
}
