using OVMod.AI;
using OVMod.Engine;
using OVMod.Entity;
using OVMod.Entity.Ani;

/// <summary>The one thing that changes a unit's place. The unit calls its updates; units come before motors in the late phase.</summary>
[Order(Orders.Units + 10)]
public abstract partial class OVMovementMotor : Component
{
    protected Actor m_actor = null!;
    protected Node m_transform = null!;
    protected EntityAnimation? m_aniController;

    public bool IsMoving => NotBuilt.Yet(false);

    /// <summary>This frame's direction.</summary>
    public virtual Vector3 MoveDirection => NotBuilt.Yet(Vector3.Zero);

    public Route? Router { get; set; }

    /// <summary>Takes the unit on its object and the first animation controller below it.</summary>
    public virtual void Initialize() => NotBuilt.Yet();

    public virtual Vector3 SetPosition(Vector3 position) => NotBuilt.Yet(position);

    public virtual void SetRotation(Quaternion rotation) => NotBuilt.Yet();

    /// <summary>False while it moves by input. The handler is called on arrival or when it is stopped.</summary>
    public virtual bool MoveToPosition(Vector3 position, System.Action? arriveHandler) => NotBuilt.Yet(false);

    public virtual bool Move(Vector3 direction) => NotBuilt.Yet(false);

    /// <summary>A push; without a speed of its own it goes at the unit's.</summary>
    public virtual void RelativeMove(Vector3 direction, float distance, float speed) => NotBuilt.Yet();

    public virtual void Stop() => NotBuilt.Yet();

    public abstract bool IsAvailableMoveTarget(Vector3 position, out Vector3 adjusted);

    public List<Vector3> GetValidSurroundPosition(float distance) => NotBuilt.Yet<List<Vector3>>([]);

    public bool SetRouter(Route route) => NotBuilt.Yet(false);

    /// <summary>Called by the unit in its late frame.</summary>
    public virtual void ManualUpdate() => NotBuilt.Yet();
}
