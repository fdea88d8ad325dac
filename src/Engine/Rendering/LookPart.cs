namespace OVMod.Engine.Rendering;

/// <summary>A part of a scene's light, air or sky. It changes the look of every camera that sees one of its layers.</summary>
public abstract class LookPart : Component
{
    /// <summary>Names of the layers that it is for; empty for all. A part that names its layers overrides those that do not.</summary>
    public string[] Layers { get; set; } = [];

    /// <summary>Below 1 while the part takes over gradually: how much of it can be seen already.</summary>
    public float Share { get; set; } = 1;

    internal int Mask { get; private set; } = Engine.Layers.All;

    protected override void OnEnable()
    {
        Mask = Layers.Length == 0 ? Engine.Layers.All : Engine.Layers.Mask(Layers);
        Drawables.Add(this);
    }

    protected override void OnDisable() => Drawables.Remove(this);

    /// <summary>Called once per picture for each camera that sees one of its layers.</summary>
    protected internal abstract void Apply(SceneLook look);

    /// <summary>Called once per picture. Lamps add themselves to the list here.</summary>
    protected internal virtual void Draw(RenderList list) { }
}
