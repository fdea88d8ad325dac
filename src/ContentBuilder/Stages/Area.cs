using System.Numerics;
using System.Xml.Linq;

namespace OVMod.ContentBuilder.Stages;

/// <summary>One area of a stage, which is also one phase. Positions are x and z; the camera always looks north, along z.</summary>
/// <param name="Ahead">The direction in which units enter the area</param>
/// <param name="Onward">The direction in which they leave it; zero for the last area</param>
/// <param name="IsWalkedInto">True if units walk into it: over a bridge, or because it is on the same floor as the last area</param>
internal sealed record Area(XElement Xml, XElement Floor, Vector2 Middle, Vector2 Half, Vector2 Ahead, Vector2 Onward, bool IsWalkedInto)
{
    private static readonly Vector2[] s_switchShares = [new(-0.52f, 0.3f), new(0.52f, 0.3f), new(-0.45f, -0.42f)];

    public static int MostSwitches => s_switchShares.Length;

    public List<Wave> Waves { get; } = [];

    public List<XElement> Switches { get; } = [.. Xml.Elements("Switch")];

    public string Way => Xml.Text("way", "bridge");

    public bool HasBridge => Onward != Vector2.Zero && Way is not ("lift" or "pads");

    /// <summary>Where this area's teleport pad puts a unit down in the next area; null if another way leads there.</summary>
    public Vector2? Landing { get; set; }

    public Vector2 Right => new(Ahead.Y, -Ahead.X);

    /// <summary>Where units start, unless they walk into the area.</summary>
    public Vector2 Start => At(0, -0.6f);

    /// <summary>The place of a lift or a pad.</summary>
    public Vector2 Exit => Middle + Onward * Half * 0.7f;

    /// <summary>The place at which the player ends the phase.</summary>
    public Vector2 Gate => HasBridge ? Port(Onward) + Onward * (StagePlan.BridgeLength - 1.5f) : Landing ?? Exit;

    /// <summary>The middle of a side of the floor.</summary>
    public Vector2 Port(Vector2 way) => Middle + way * Half;

    /// <summary>A position in shares of the floor, as seen when entering the area.</summary>
    public Vector2 At(float right, float ahead) => Middle + (Right * right + Ahead * ahead) * Half;

    public Vector2 SwitchPlace(int index) => Middle + s_switchShares[index] * Half;
}
