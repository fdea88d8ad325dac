namespace OVMod.Engine.Rendering;

/// <summary>A part of a scene's light, air or sky. It changes the look of every camera that sees one of its layers.</summary>
public abstract class LookPart : Component
{
    /// <summary>Names of layers; empty is all. What names its layers wins over what does not.</summary>
    public string[] Layers { get; set; } = [];

    internal int Mask { get; private set; } = Engine.Layers.All;

    protected override void OnEnable()
    {
        Mask = Layers.Length == 0 ? Engine.Layers.All : Engine.Layers.Mask(Layers);
        Drawables.Add(this);
    }

    protected override void OnDisable() => Drawables.Remove(this);

    /// <summary>For each camera that sees it.</summary>
    protected internal abstract void Apply(SceneLook look);

    /// <summary>Once a picture, for lamps and the like.</summary>
    protected internal virtual void Draw(RenderList list) { }
}
