namespace OVMod.Engine.Rendering;

/// <summary>A drawing whose colour can be changed, whatever it shows. The others bring several colours of their own.</summary>
public abstract class ColouredView : Drawable
{
    public abstract Color Colour { get; set; }
}
