namespace OVMod.Engine.Ui;

/// <summary>How many pixels a unit of a widget's own space covers.</summary>
public readonly record struct PixelScale(float X, float Y)
{
    /// <summary>The widget stands upright on the screen at rest: its edges can be brought onto whole pixels.</summary>
    public bool IsExact { get; init; }
}
