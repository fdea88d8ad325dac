namespace OVMod.UI;

/// <summary>A part of a screen that opens and closes by itself.</summary>
public partial class Panel : Component
{
    public bool IsActive => NotBuilt.Yet(false);

    public virtual void Open() => NotBuilt.Yet();

    /// <summary>Gives the seconds until it has closed.</summary>
    public virtual float Close() => NotBuilt.Yet(0f);
}
