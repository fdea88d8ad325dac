using OVMod.Engine.Motion;

namespace OVMod.Entity.Ani;

/// <summary>Sets the speed of its object's default clip.</summary>
public sealed class SpeedController : Component
{
    public float m_speedFactor = 1;

    protected override void OnCreate()
    {
        if (Get<ClipAnimation>() is { Clip: { } clip } animation && animation.AddClip(clip) is { } state)
            state.Speed = m_speedFactor;
    }
}
