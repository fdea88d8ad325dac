/*
 * Gives a decal id the form of an asset with fixed texts.
 */
namespace OVMod.Instance;

public sealed class Decal : Asset
{
    public Decal(string id) => Id = id;

    public override string Name => "DECAL";

    public override string Type => "DECAL";

    public override void Reset() { }
}
