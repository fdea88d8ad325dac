using OVMod.Engine.Templates;
using OVMod.Engine.Ui;

namespace OVMod.Entity;

/// <summary>For trying out shots: fires from all its points when Alt, the second fire button, is pressed.</summary>
public sealed class Launcher : Component
{
    public NodeTemplate? m_projectilePrefab;
    public Node[] m_firePoints = [];

    private Entity? m_owner;

    public void Initialize(Entity owner) => m_owner = owner;

    protected override void OnUpdate()
    {
        if (!Keyboard.WentDown(Key.Alt))
            return;
        Fire();
        Log.Info("Fire");
    }

    public void Fire()
    {
        foreach (var point in m_firePoints)
        {
            if (m_projectilePrefab?.Instantiate() is not { } shot)
                continue;
            (shot.WorldPosition, shot.WorldRotation) = (point.WorldPosition, Node.WorldRotation);
            shot.Get<OVDamager>()?.Init(m_owner as Actor, 1, false);
        }
    }
}
