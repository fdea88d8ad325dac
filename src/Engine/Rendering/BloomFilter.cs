namespace OVMod.Engine.Rendering;

/// <summary>While it is on, bright things bloom far over the picture. Without it they only have a close glow.</summary>
public sealed class BloomFilter : LookPart
{
    protected internal override void Apply(SceneLook look) => look.WideBloom = true;
}
