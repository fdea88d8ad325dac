using OVMod.Data;
using OVMod.Engine.Templates;

namespace OVMod.Entity.Group;

/// <summary>Units of a phase that appear together and alert each other. A plain group appears when the phase starts.</summary>
public class ActorGroup : Component
{
    private const string NpcBundle = "npc";

    /// <summary>Seconds that each released unit waits before it moves.</summary>
    private const float ReleaseInterval = 0.15f;

    /// <summary>Wakes units up when they are released, so that they fight.</summary>
    public bool m_autoWakeUp = true;

    public ControlType m_controlType;

    private readonly List<Actor> m_groupTargetList = [];
    protected bool m_spawning;

    /// <summary>True once the group has been alerted.</summary>
    public bool IsInvalid { get; set; }

    public IReadOnlyList<Actor> Members => m_groupTargetList;

    public virtual void Initialize()
    {
        OnLoadCompleted();
        foreach (var unit in Node.EachBelow<Actor>(inactiveToo: true))
        {
            unit.SetGroup(this);
            unit.Node.SetActive(false);
            Register(unit);
        }
    }

    public void Register(Actor unit)
    {
        unit.OnDeathCallback += OnDeath;
        m_groupTargetList.Add(unit);
    }

    /// <summary>Creates a unit of the stage's layout below this group.</summary>
    public void Register(Stage stage, string npcName, string npcId, Vector3 position, Vector3 angles) =>
        Register(stage, Node, npcName, npcId, position, angles);

    public static void Register(Stage stage, Node parent, string npcName, string npcId, Vector3 position, Vector3 angles)
    {
        if (AssetManager.Create(NpcBundle, npcId, parent) is not { } node)
        {
            Logger.Error($"There is no unit \"{npcId}\" for {stage.Scene}");
            return;
        }
        node.Name = npcName;
        node.WorldPosition = position;
        node.WorldRotation = Angles.FromEuler(angles.X, angles.Y, angles.Z);
        node.Jump();
    }

    public virtual void ReadyToStart()
    {
        m_spawning = true;
        if (Node.IsActive)
            Release(m_groupTargetList);
    }

    protected override void OnStart()
    {
        if (m_spawning)
            Release(m_groupTargetList);
    }

    protected void Release(List<Actor> list) => ActiveActorList(list, ReleaseInterval);

    public void ActiveActorList(List<Actor> list, float interval)
    {
        for (var i = 0; i < list.Count && m_spawning; i++)
        {
            list[i].Node.SetActive(true);
            list[i].SetControlType(m_controlType);
            list[i].Appearance(m_autoWakeUp, interval);
        }
        m_spawning = false;
    }

    /// <summary>Alerts the group: every member without a target gets this one. Only the first call counts.</summary>
    public void SetTarget(Actor? target, Actor? reporter)
    {
        if (IsInvalid)
            return;
        IsInvalid = true;
        foreach (var member in m_groupTargetList)
            if (member != reporter && member.Target is null && member.IsAttackable())
                member.OnUpdateTarget(target);
    }

    /// <summary>Stops releasing units; those not yet released never appear.</summary>
    public virtual void Cancel() => m_spawning = false;

    public void SetControlType(ControlType type)
    {
        if (m_controlType == type)
            return;
        m_controlType = type;
        foreach (var member in m_groupTargetList)
            member.SetControlType(type);
    }

    protected virtual void OnDeath(Actor unit) => m_groupTargetList.Remove(unit);

    /// <summary>Called once all units of the stage are placed, so that names can be looked up.</summary>
    protected virtual void OnLoadCompleted() { }

    /// <summary>The node that holds all units of the current difficulty. The names in a layout are looked up below it.</summary>
    protected Node? Holder => Node.Parent is { } parent && parent.Get<Field.DiffFilter>() is not null ? parent : null;

    protected static T? FindNamed<T>(Node? holder, string name) where T : Component
    {
        foreach (var found in holder?.GetAllBelow<T>(inactiveToo: true) ?? [])
            if (string.Equals(found.Node.Name, name, StringComparison.OrdinalIgnoreCase))
                return found;
        return null;
    }
}
