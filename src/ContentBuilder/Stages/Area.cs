using System.Numerics;
using System.Xml.Linq;

namespace OVMod.ContentBuilder.Stages;

/// <summary>One floor of a stage, and one phase. Places are x and z; the camera always looks north, along z.</summary>
/// <param name="Ahead">The way in which it is entered</param>
/// <param name="Onward">The way in which it is left; zero for the last</param>
internal sealed record Area(XElement Xml, XElement Floor, Vector2 Middle, Vector2 Half, Vector2 Ahead, Vector2 Onward, bool IsWalkedInto)
{
    public List<Wave> Waves { get; } = [];

    public string Way => Xml.Text("way", "bridge");

    public bool HasBridge => Onward != Vector2.Zero && Way != "lift";

    public Vector2 Right => new(Ahead.Y, -Ahead.X);

    /// <summary>The middle of a side.</summary>
    public Vector2 Port(Vector2 way) => Middle + way * Half;

    /// <summary>A place in shares of the floor, as seen by whoever comes in.</summary>
    public Vector2 At(float right, float ahead) => Middle + (Right * right + Ahead * ahead) * Half;

    /// <summary>Where a step ends the phase.</summary>
    public Vector2 Gate => HasBridge ? Port(Onward) + Onward * (StagePlan.BridgeLength - 1.5f) : Middle + Onward * Half * 0.7f;
}
