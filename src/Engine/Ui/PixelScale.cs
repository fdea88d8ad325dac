namespace OVMod.Engine.Ui;

/// <summary>How many pixels a unit of a widget's own space covers.</summary>
public readonly record struct PixelScale(float X, float Y)
{
    /// <summary>The widget lies on the screen and is not rotated, so its edges can be aligned to whole pixels.</summary>
    public bool IsExact { get; init; }
}
