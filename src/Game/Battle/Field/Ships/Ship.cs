using OVMod.Data;
using OVMod.Engine.Models;
using OVMod.Engine.Rendering;
using OVMod.Engine.Templates;
using OVMod.Entity.Helper;
using OVMod.Entity.ShipComponent;

namespace OVMod.Entity;

/// <summary>A battleship, in a duel or on display. It fights with its modules, one at a time. When it is destroyed, a burning wreck stays.</summary>
public sealed class Ship : Actor
{
    private const int SlotCount = 3;
    private const float ExplosionInterval = 0.5f;

    /// <summary>The camera distance at which screens show the ship.</summary>
    public float m_radius = 16;

    public Node? m_shieldObject;

    /// <summary>The models that darken as the ship loses life.</summary>
    public ModelView[] m_baseRendererArray = [];

    public Node? m_flames;
    public ModuleAnchor? m_moduleAnchor;
    public NodeTemplate? m_explosionVfxPrefab;
    public Node[] m_explosionVfxAnchor = [];

    private readonly Module?[] m_weaponModules = new Module?[SlotCount], m_defenceModules = new Module?[SlotCount], m_supportModules = new Module?[SlotCount];
    private Module? m_activatedModuleEntity;
    private Instance.ShipModule? m_reservedBuffModule;
    private bool m_isWakeUp, m_activatedExplosion;
    private float m_explosionInterval;
    private int m_explosionSlotIndex;

    public Instance.Ship? Instance { get; private set; }

    public Data.Ship? Reference { get; private set; }

    /// <summary>The points at which the other ship aims.</summary>
    public Node[] HitPoints { get; set; } = [];

    public override bool IsControlable => true;

    public override bool IsWakeUp => m_isWakeUp;

    protected override void OnCreate()
    {
        base.OnCreate();
        HitPoints = [.. Node.GetAllBelow<HitPoint>(true).Select(point => point.Node)];
        m_shieldObject?.SetActive(false);
        m_moduleAnchor ??= Node.GetBelow<ModuleAnchor>(true);
    }

    protected override void OnDestroy()
    {
        // The owned ship has the same stats object. After a broken-off duel it must not keep the bonus of the last turn's module.
        if (m_activatedModuleEntity is not null)
            StatController?.ResetInstantStats();
        Instance?.RemoveEntity(this);
        base.OnDestroy();
    }

    /// <summary>Binds the model to an owned battleship, with which it shares its life and stats.</summary>
    public bool SetInstance(Instance.Ship shipInstance)
    {
        (Instance, Reference, StatController) = (shipInstance, shipInstance.Reference, shipInstance.StatController);
        InitModules();
        shipInstance.AddEntity(this);
        return true;
    }

    /// <summary>Sets the ship up from a table row, without an owner.</summary>
    public void SetReference(Data.Ship reference)
    {
        Reference = reference;
        StatController = new Stats.Controller(reference.StatCollection);
        StatController.Reset();
        InitModules();
    }

    public void InitModules()
    {
        m_moduleAnchor ??= Node.GetBelow<ModuleAnchor>(true);
        for (var category = ESHIP_MODULE_CATEGORY.SHIP_MODULE_WEAPON; category < ESHIP_MODULE_CATEGORY.SHIP_MODULE_MAX; category++)
            for (var slot = 0u; slot < SlotCount; slot++)
                Modules(category)[slot] = InstantiateModule(category, slot);
    }

    public Module? InstantiateModule(ESHIP_MODULE_CATEGORY category, uint slot)
    {
        if (Instance?.GetModule(category, (int)slot) is not { } fitted
            || Implement.Create("battleship", fitted.Reference.Prefab) is not { } node)
            return null;
        node.Attach(FindModuleTransform(category, slot) ?? Node);
        node.SetLayer(Node.Layer);
        var module = node.Get<Module>();
        module?.Initialize(this, fitted, null);
        return module;
    }

    public Node? FindModuleTransform(ESHIP_MODULE_CATEGORY category, uint slot) => m_moduleAnchor?.FindAttachTransform(category, slot);

    /// <summary>The muzzles of a weapon type; null when the ship has no place for it.</summary>
    public Node[]? GetSpawnPointList(ESHIP_W_MODULE_TYPE weaponType) => m_moduleAnchor?.GetSpawnPointList(weaponType);

    public Module? FindEquippedModule(ESHIP_MODULE_CATEGORY category, uint slot) =>
        Modules(category) is var modules && slot < modules.Length ? modules[slot] : null;

    /// <summary>Plays one turn: the module's stats apply at once, and after the delay it works for the duration.</summary>
    public void ActivateModule(Instance.ShipModule module, float duration, float delay)
    {
        Logger.Trace($"Activate ship module - Category: {module.Category}, Slot: {module.Slot}");
        if (Target is not Ship opponent)
            return;
        InactivateModule();
        OnActivatedModule(module);
        m_activatedModuleEntity = FindEquippedModule(module.Category, module.Slot);
        if (m_activatedModuleEntity is WeaponModule weapon)
            weapon.UpdateSpawnPoints(GetSpawnPointList(weapon.m_type) ?? []);
        m_activatedModuleEntity?.Activate(duration, delay, opponent.HitPoints);
    }

    public void InactivateModule()
    {
        StatController?.ResetInstantStats();
        m_activatedModuleEntity.OrNull()?.Inactivate();
        m_activatedModuleEntity = null;
    }

    /// <summary>A signal or jammer module has no effect by itself. Its stats are added to those of the next other module.</summary>
    private void OnActivatedModule(Instance.ShipModule module)
    {
        if (module.Category == ESHIP_MODULE_CATEGORY.SHIP_MODULE_SUPPORT && module.Reference.Type != ShipModuleType.REPAIR)
        {
            Logger.Warning("Reserved buff module - " + module.Reference.Name);
            m_reservedBuffModule = module;
            return;
        }
        var stats = new Stats.Collection(module.StatCollection);
        if (m_reservedBuffModule is { } reserved)
        {
            m_reservedBuffModule = null;
            if (FindEquippedModule(reserved.Category, reserved.Slot) is SupportModule support)
                OVPoolManager.Spawn(support.m_invokedEffectPrefab, Node.WorldPosition, Node.WorldRotation)?.Attach(Node);
            stats.Add(reserved.StatCollection);
            Bus.Send(Message.RVR_SHIP_INVOKED_BUFF_MODULE, this, reserved);
        }
        Logger.Warning("Apply final modules");
        StatController?.SetInstantStats(stats);
    }

    public void ApplyDurability(float durability)
    {
        foreach (var view in m_baseRendererArray)
            view.Tint = new Color(durability, durability, durability);
    }

    /// <summary>Changes the colours of hull and engines, to tell two ships of one model apart.</summary>
    public void Repaint(ToneSet livery, Color flame)
    {
        foreach (var view in m_baseRendererArray)
            view.Tones = livery;
        foreach (var view in m_flames?.GetAllBelow<SpriteView>(true) ?? [])
            view.Colour = flame;
    }

    public override void WakeUp()
    {
        base.WakeUp();
        m_isWakeUp = true;
    }

    public override void Sleep()
    {
        base.Sleep();
        m_isWakeUp = false;
    }

    /// <summary>Does nothing: a ship never turns.</summary>
    public override void SetFacingToTarget(Vector3 direction, bool immediately) { }

    public override Vector3 CalcFloaterPosition(Vector3 position) => m_hitHelper.OrNull()?.HitPosition ?? position;

    public override int CalculateDamage(Actor assailant, float increase, Hit? hitInfo, out bool isCritical) =>
        base.CalculateDamage(assailant, increase, null, out isCritical);

    /// <summary>Keeps the wreck in place and starts its explosions.</summary>
    public override void OnInvalidated(float invalidateTime)
    {
        InactivateModule();
        m_activatedExplosion = m_explosionVfxPrefab is not null && m_explosionVfxAnchor.Length > 0;
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (!m_activatedExplosion || (m_explosionInterval -= GameTime.Delta) > 0)
            return;
        m_explosionInterval = ExplosionInterval;
        var anchor = m_explosionVfxAnchor[m_explosionSlotIndex];
        OVPoolManager.Spawn(m_explosionVfxPrefab, anchor.WorldPosition, anchor.WorldRotation);
        m_hitHelper.OrNull()?.OnDeath(this);
        m_explosionSlotIndex = (m_explosionSlotIndex + 1) % m_explosionVfxAnchor.Length;
    }

    private Module?[] Modules(ESHIP_MODULE_CATEGORY category) => category switch
    {
        ESHIP_MODULE_CATEGORY.SHIP_MODULE_WEAPON => m_weaponModules,
        ESHIP_MODULE_CATEGORY.SHIP_MODULE_DEFENCE => m_defenceModules,
        ESHIP_MODULE_CATEGORY.SHIP_MODULE_SUPPORT => m_supportModules,
        _ => [],
    };
}
