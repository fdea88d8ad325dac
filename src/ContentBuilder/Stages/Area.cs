using System.Numerics;
using System.Xml.Linq;

namespace OVMod.ContentBuilder.Stages;

/// <summary>One floor of a stage, and one phase. Places are x and z; the camera always looks north, along z.</summary>
/// <param name="Ahead">The way in which it is entered</param>
/// <param name="Onward">The way in which it is left; zero for the last</param>
/// <param name="IsWalkedInto">A bridge leads to it, or it is one more phase on the same floor</param>
internal sealed record Area(XElement Xml, XElement Floor, Vector2 Middle, Vector2 Half, Vector2 Ahead, Vector2 Onward, bool IsWalkedInto)
{
    private static readonly Vector2[] s_switchShares = [new(-0.52f, 0.3f), new(0.52f, 0.3f), new(-0.45f, -0.42f)];

    public static int MostSwitches => s_switchShares.Length;

    public List<Wave> Waves { get; } = [];

    public List<XElement> Switches { get; } = [.. Xml.Elements("Switch")];

    public string Way => Xml.Text("way", "bridge");

    public bool HasBridge => Onward != Vector2.Zero && Way is not ("lift" or "pads");

    /// <summary>Where the pad of this area sets a unit down in the next; null for other ways.</summary>
    public Vector2? Landing { get; set; }

    public Vector2 Right => new(Ahead.Y, -Ahead.X);

    /// <summary>Where a unit starts that does not walk in.</summary>
    public Vector2 Start => At(0, -0.6f);

    /// <summary>Where a lift or a pad lies.</summary>
    public Vector2 Exit => Middle + Onward * Half * 0.7f;

    /// <summary>The place at which the player ends the phase.</summary>
    public Vector2 Gate => HasBridge ? Port(Onward) + Onward * (StagePlan.BridgeLength - 1.5f) : Landing ?? Exit;

    /// <summary>The middle of a side.</summary>
    public Vector2 Port(Vector2 way) => Middle + way * Half;

    /// <summary>A place in shares of the floor, as seen by whoever comes in.</summary>
    public Vector2 At(float right, float ahead) => Middle + (Right * right + Ahead * ahead) * Half;

    public Vector2 SwitchPlace(int index) => Middle + s_switchShares[index] * Half;
}
