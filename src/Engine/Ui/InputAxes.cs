namespace OVMod.Engine.Ui;

/// <summary>Keys, mouse and tilt as numbers, as this tick sees them. Right and up are positive.</summary>
public static class InputAxes
{
    private const float MousePerPixel = 0.1f;

    /// <summary>-1, 0 or 1, from A and D or the arrows; 0 while a text field has the keys.</summary>
    public static float Horizontal => Pressed(Key.D, Key.Right) - Pressed(Key.A, Key.Left);

    /// <summary>The same from W and S or the arrows.</summary>
    public static float Vertical => Pressed(Key.W, Key.Up) - Pressed(Key.S, Key.Down);

    public static float MouseX => Pointer.Moved.X * MousePerPixel;

    public static float MouseY => Pointer.Moved.Y * MousePerPixel;

    /// <summary>The device's tilt, in g. A desktop has no sensor that would set it.</summary>
    public static Vector3 Acceleration { get; set; }

    private static float Pressed(Key one, Key other) => Keyboard.Focused is null && (Keyboard.IsDown(one) || Keyboard.IsDown(other)) ? 1 : 0;
}
