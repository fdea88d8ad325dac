/*
 * Runs ship modules as machines with two states, Ready and Activate. An activation stores its
 * timing and targets, then enters Activate, whose update calls Work once the delay is over. Work
 * is left to subclasses, which call Generate to spawn the prefab and receive the new object in
 * OnGenerateObject. Returning to Ready, by timeout or by Inactivate, resets the count of generated
 * objects and reports to the callback. Effect modules use that count to spawn once per activation,
 * and ShipAudio supplies the sound for modules and projectiles alike.
 */
using OVMod.Engine.Templates;
using OVMod.StateMachine;

namespace OVMod.Entity.ShipComponent;

/// <summary>
/// A module of a battleship. When activated, it waits for a delay, then works for a while. The module's stats are applied by
/// the ship.
/// </summary>
public abstract class Module : Machine
{
    public enum ModuleState { Ready, Activate }

    public enum TargetingType { Random, Nearest, Farthest }

    public Node[] m_spawnPoints = [];
    public bool m_randomSpawn;

    /// <summary>What the module spawns while it works: a shot, a beam or a shield.</summary>
    public NodeTemplate? m_objectPrefab;

    /// <summary>The effect at the muzzle, spawned with each object.</summary>
    public NodeTemplate? m_activateEffectPrefab;

    public AudioClip? m_activeteSfxClip, m_spawnSfxClip;
    public TargetingType m_targetingType = TargetingType.Nearest;

    protected float m_activateDuration, m_activateDelay;
    /// <summary>
    /// Spawn attempts in the current activation, failed ones included; set back to 0 on leaving the
    /// Activate state.
    /// </summary>
    protected uint m_generatedCount;

    private readonly List<Node> m_spawnPointList = [];
    /// <summary>
    /// Index of the point that the next GetAvailableSpawnTransform call returns; it is chosen in
    /// advance.
    /// </summary>
    private int m_spawnPointIndex;
    private Node[] m_targetArray = [];
    private Action<Instance.ShipModule>? m_inactivatedCallback;
    private AudioSource? m_audioSource;

    public Ship? ShipEntity { get; private set; }

    public Instance.ShipModule? ModuleInstance { get; private set; }

    public bool IsActivated { get; private set; }

    public abstract ESHIP_MODULE_CATEGORY Category { get; }

    public virtual int TypeIndex => 0;

    protected override void OnCreate()
    {
        m_audioSource = ShipAudio.SourceOf(Node);
        m_spawnPointList.AddRange(m_spawnPoints);
    }

    public virtual void Initialize(Ship shipEntity, Instance.ShipModule moduleInstance, Action<Instance.ShipModule>? inactivatedCallback)
    {
        (ShipEntity, ModuleInstance, m_inactivatedCallback) = (shipEntity, moduleInstance, inactivatedCallback);
        Initialize();
    }

    protected override bool Initialize()
    {
        // States are registered under the enum members' names, and SetState must use the same
        // names. Ready has no update step, so an idle module does nothing per frame here.
        AddState(nameof(ModuleState.Ready), null, OnEnterReadyStatus);
        AddState(nameof(ModuleState.Activate), OnUpdateActivateStatus, OnEnterActivateStatus, OnLeaveActivateStatus);
        return base.Initialize();
    }

    /// <summary>Makes the module work for so many seconds after a delay. At a duration of 0 it works until <see cref="Inactivate"/>.</summary>
    public virtual void Activate(float activateDuration, float delay, Node[] targetArray) => DelayedActivate(activateDuration, delay, targetArray);

    /// <summary>The activation that all kinds share.</summary>
    public virtual void DelayedActivate(float activateDuration, float delay, Node[] targetArray)
    {
        // Covers a module that is activated without having been initialized, which would otherwise
        // have no states to enter.
        if (!m_initialized)
            Initialize();
        (m_activateDuration, m_activateDelay, m_targetArray) = (activateDuration, delay, targetArray);
        // Comes after the assignment above, so that the state's handlers already see the new
        // duration, delay and targets.
        SetState(nameof(ModuleState.Activate));
        PlaySound(m_activeteSfxClip);
    }

    public void Inactivate() => SetState(nameof(ModuleState.Ready));

    public void UpdateSpawnPoints(Node[] points)
    {
        m_spawnPointList.Clear();
        // The new list may be shorter than the old one: an index of 3 kept over two points would
        // be out of range.
        m_spawnPointIndex = 0;
        AddSpawnPoint(points);
    }

    public void AddSpawnPoint(params ReadOnlySpan<Node> points)
    {
        m_spawnPointList.AddRange(points);
        // Draws again over the grown list, so that the added points can also be the first one
        // used. In sequential mode the index stays where it was.
        if (m_randomSpawn)
            m_spawnPointIndex = GameRandom.Range(0, m_spawnPointList.Count);
    }

    public void PlaySound(AudioClip? clip) => ShipAudio.Play(m_audioSource, clip);

    protected virtual void OnEnterReadyStatus() => IsActivated = false;

    protected virtual void OnEnterActivateStatus() => IsActivated = true;

    private bool OnUpdateActivateStatus(double elapsed)
    {
        // Time counts from entering the state, so the delay is added to the duration: with a delay
        // of 1 and a duration of 3, Work runs from second 1 until just before second 4. The end is
        // tested first, so the closing frame does no work.
        if (m_activateDuration > 0 && elapsed >= m_activateDuration + m_activateDelay)
            Inactivate();
        else if (elapsed >= m_activateDelay && m_objectPrefab is not null)
            Work();
        return true;
    }

    /// <summary>Called each frame from the end of the delay to the end of the activation.</summary>
    protected abstract void Work();

    protected virtual void OnLeaveActivateStatus()
    {
        m_generatedCount = 0;
        // The count is already reset when the callback runs. A module without an instance has
        // nothing to report.
        if (ModuleInstance is not null)
            m_inactivatedCallback?.Invoke(ModuleInstance);
    }

    /// <summary>
    /// Lets a subclass set up a freshly spawned object; called only when the spawn gave a node.
    /// </summary>
    protected abstract void OnGenerateObject(Node? target, Node spawnTransform, Node generated);

    protected Node? Generate(Node? target, Node spawnTransform)
    {
        var (position, rotation) = (spawnTransform.WorldPosition, spawnTransform.WorldRotation);
        var generated = OVPoolManager.Spawn(m_objectPrefab, position, rotation);
        // Counted even if the spawn returned null, so a module limited to one object doesn't try
        // again every frame.
        m_generatedCount++;
        if (generated is not null)
        {
            OnGenerateObject(target, spawnTransform, generated);
            OVPoolManager.Spawn(m_activateEffectPrefab, position, rotation);
        }
        PlaySound(m_spawnSfxClip);
        return generated;
    }

    protected Node? GetAvailableSpawnTransform()
    {
        if (m_spawnPointList.Count == 0)
            return null;
        var point = m_spawnPointList[m_spawnPointIndex];
        // Picks the point for the next call. In sequential mode three points are used in the order
        // 0, 1, 2, 0.
        m_spawnPointIndex = m_randomSpawn ? GameRandom.Range(0, m_spawnPointList.Count) : (m_spawnPointIndex + 1) % m_spawnPointList.Count;
        return point;
    }

    /// <summary>
    /// Picks a target by m_targetingType, measured from the given spawn point; null when there are
    /// no targets.
    /// </summary>
    protected Node? FindTarget(Node spawnTransform)
    {
        if (m_targetingType == TargetingType.Random && m_targetArray.Length > 0)
            return m_targetArray[GameRandom.Range(0, m_targetArray.Length)];
        Node? found = null;
        var best = float.MaxValue;
        foreach (var target in m_targetArray)
        {
            // Farthest negates the distance so that the smallest value still wins: 10 and 30
            // become -10 and -30, and the target at 30 is taken. On a tie the earlier target
            // stays.
            var distance = Vector3.Distance(target.WorldPosition, spawnTransform.WorldPosition) * (m_targetingType == TargetingType.Farthest ? -1 : 1);
            if (distance < best)
                (found, best) = (target, distance);
        }
        return found;
    }
}

/// <summary>A module that spawns a single effect each time it is activated.</summary>
public abstract class EffectModule : Module
{
    protected override void Work()
    {
        // Work comes every frame, so the count keeps this to one spawn per activation.
        if (m_generatedCount == 0)
            Generate(null, Node);
    }

    /// <summary>
    /// The spawn point is the module's own node here, so the effect moves along with the module.
    /// </summary>
    protected override void OnGenerateObject(Node? target, Node spawnTransform, Node generated) => generated.Attach(spawnTransform);
}

public sealed class DefenceModule : EffectModule
{
    public ESHIP_D_MODULE_TYPE m_type;

    public override ESHIP_MODULE_CATEGORY Category => ESHIP_MODULE_CATEGORY.SHIP_MODULE_DEFENCE;

    public override int TypeIndex => (int)m_type;
}

public sealed class SupportModule : EffectModule
{
    public ESHIP_S_MODULE_TYPE m_type;

    /// <summary>Shown on the ship when the module strengthens another one.</summary>
    public NodeTemplate? m_invokedEffectPrefab;

    public override ESHIP_MODULE_CATEGORY Category => ESHIP_MODULE_CATEGORY.SHIP_MODULE_SUPPORT;

    public override int TypeIndex => (int)m_type;
}

/// <summary>Audio sources for battleships, which are audible from far away.</summary>
internal static class ShipAudio
{
    public static AudioSource SourceOf(Node node)
    {
        // Reuses a source that the node already has, so its own distance settings are kept.
        if (node.Get<AudioSource>() is { } own)
            return own;
        var source = new AudioSource { MinDistance = 20, MaxDistance = 100 };
        node.Add(source);
        return source;
    }

    public static void Play(AudioSource? source, AudioClip? clip)
    {
        // A missing clip, source or audio manager means silence, so callers can pass optional
        // clips unchecked.
        if (clip is not null && source is not null && Audio.Manager.IsValidInstance)
            Audio.Manager.Instance!.PlayEffect(source, clip);
    }
}
