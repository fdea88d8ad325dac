using OVMod.Data;

namespace OVMod.Instance;

// Modules and upgrades. An upgrade of the ship and one of a module can run at the same time.
public sealed partial class Ship
{
    private const int SlotCount = 3;

    // By slot; null where the model has no module.
    public ShipModule?[] WeaponModules { get; private set; } = [];

    public ShipModule?[] DefenceModules { get; private set; } = [];

    public ShipModule?[] SupportModules { get; private set; } = [];

    /// <summary>The modules that were drawn for the next fight.</summary>
    public List<ShipModule> PreparedModuleList { get; private set; } = [];

    /// <summary>The step that the running upgrade leads to; 0 when none runs.</summary>
    public uint UpgradeTarget { get; private set; }

    public string? UpgradeCompletionTime { get; private set; }

    /// <summary>The category of the module that is being upgraded; SHIP_MODULE_UNKNOWN when none is.</summary>
    public ESHIP_MODULE_CATEGORY UpgradeModCategory { get; private set; }

    public uint UpgradeModSlot { get; private set; }

    public double UpgradeModDuration { get; private set; }

    public string? UpgradeModCompletionTime { get; private set; }

    public override bool IsUpgradable => ShipUpgradeTable.Instance.Find(this, 0) is not null;

    public override uint MaxUpgradeStep =>
        m_maxUpgradePoint != 0 ? m_maxUpgradePoint : m_maxUpgradePoint = ShipUpgradeTable.Instance.MaxUpgradeStep(this);

    /// <summary>Seconds left of the running upgrade.</summary>
    public double UpgradeTime => UCTime.RemainedSeconds(UpgradeCompletionTime);

    public void UpgradeStart(uint targetStep, string upgradeCompletionTime)
    {
        UpgradeCompletionTime = upgradeCompletionTime;
        UpgradeTarget = targetStep;
        Bus.Send(Message.BATTLESHIP_UPGRADE_START, this);
    }

    /// <summary>Whether the ship is being upgraded. An upgrade whose time is over is completed here.</summary>
    public bool IsProgressInUpgrade()
    {
        if (UpgradeTarget == 0)
            return false;
        if (UpgradeTime > 0)
            return true;
        UpgradeCompletion(UpgradeTarget);
        return false;
    }

    public void UpgradeCompletion(uint targetStep)
    {
        Upgrade = targetStep;
        UpgradeTarget = 0;
        UpgradeCompletionTime = "";
        BuildBaseStats();
        Bus.Send(Message.BATTLESHIP_UPGRADE_COMPLETED, this);
    }

    public int CalculateImmediatelyUpgradeCost() =>
        IsProgressInUpgrade() ? (int)Prices.ShipUpgradeNow(UpgradeTime) : 0;

    /// <summary>Creates the modules that the model has.</summary>
    public void PrepareModules()
    {
        WeaponModules = FitModules(ESHIP_MODULE_CATEGORY.SHIP_MODULE_WEAPON);
        DefenceModules = FitModules(ESHIP_MODULE_CATEGORY.SHIP_MODULE_DEFENCE);
        SupportModules = FitModules(ESHIP_MODULE_CATEGORY.SHIP_MODULE_SUPPORT);
    }

    public ShipModule? GetModule(ESHIP_MODULE_CATEGORY category, int slot) =>
        (uint)slot < SlotCount ? Modules(category)?[slot] : null;

    public ShipModule? GetModule(Data.ShipModule moduleReference) =>
        GetModule(moduleReference.Category, Reference.GetEquippedModuleSlot(moduleReference));

    public uint GetModuleUpgrade(ESHIP_MODULE_CATEGORY category, int slot) => GetModule(category, slot)?.Upgrade ?? 0;

    public uint GetModuleUpgrade(Data.ShipModule moduleReference) => GetModule(moduleReference)?.Upgrade ?? 0;

    public void UpdateModuleAbility()
    {
        foreach (var module in AllModules())
            module.UpdateAbility();
    }

    public void StartModuleUpgrade(ESHIP_MODULE_CATEGORY category, uint slot, uint duration, string completionTime)
    {
        UpgradeModCategory = category;
        UpgradeModSlot = slot;
        UpgradeModDuration = duration;
        UpgradeModCompletionTime = completionTime;
    }

    /// <summary>
    /// Whether the given module is being upgraded; SHIP_MODULE_UNKNOWN and a negative slot stand for any. An upgrade whose
    /// time is over is completed here.
    /// </summary>
    public bool IsProgressInModuleUpgrade(ESHIP_MODULE_CATEGORY category, int slot)
    {
        if (UpgradeModCategory == ESHIP_MODULE_CATEGORY.SHIP_MODULE_UNKNOWN
            || (category != ESHIP_MODULE_CATEGORY.SHIP_MODULE_UNKNOWN && category != UpgradeModCategory)
            || (slot >= 0 && slot != UpgradeModSlot))
            return false;
        if (UCTime.RemainedSeconds(UpgradeModCompletionTime) > 0)
            return true;
        ModuleUpgrade(UpgradeModCategory, UpgradeModSlot);
        return false;
    }

    /// <summary>
    /// Completes a module's upgrade. The ship's own clock and the server's answer can both call this for the same upgrade,
    /// so the level rises only while the module is still being upgraded.
    /// </summary>
    public void ModuleUpgrade(ESHIP_MODULE_CATEGORY category, uint slot)
    {
        if (category == UpgradeModCategory && slot == UpgradeModSlot && GetModule(category, (int)slot) is { } module)
        {
            module.Upgrade++;
            module.UpdateAbility();
        }
        StartModuleUpgrade(ESHIP_MODULE_CATEGORY.SHIP_MODULE_UNKNOWN, 0, 0, "");
        Bus.Send(Message.SHIP_MODULE_UPGRADE_END, this);
    }

    public int CalculateImmModuleUpgradeBuildCost() =>
        IsProgressInModuleUpgrade(ESHIP_MODULE_CATEGORY.SHIP_MODULE_UNKNOWN, -1)
            ? (int)Prices.ModuleNow(UCTime.RemainedSeconds(UpgradeModCompletionTime))
            : 0;

    public void PrepareModulesToFight() => PreparedModuleList = RandomModuleList();

    /// <summary>Draws two weapons and three other modules at random. The same module can be drawn more than once.</summary>
    public List<ShipModule> RandomModuleList()
    {
        var weapons = new List<ShipModule>();
        var others = new List<ShipModule>();
        for (var i = 0; i < 10; i++)
            foreach (var module in AllModules())
                (module.Category == ESHIP_MODULE_CATEGORY.SHIP_MODULE_WEAPON ? weapons : others).Add(module);
        Utils.Shuffle(weapons);
        Utils.Shuffle(others);
        List<ShipModule> drawn = [.. weapons.Take(2), .. others.Take(3)];
        Utils.Shuffle(drawn);
        return drawn;
    }

    private ShipModule?[]? Modules(ESHIP_MODULE_CATEGORY category) => category switch
    {
        ESHIP_MODULE_CATEGORY.SHIP_MODULE_WEAPON => WeaponModules,
        ESHIP_MODULE_CATEGORY.SHIP_MODULE_DEFENCE => DefenceModules,
        ESHIP_MODULE_CATEGORY.SHIP_MODULE_SUPPORT => SupportModules,
        _ => null,
    };

    private IEnumerable<ShipModule> AllModules() =>
        WeaponModules.Concat(DefenceModules).Concat(SupportModules).OfType<ShipModule>();

    private ShipModule?[] FitModules(ESHIP_MODULE_CATEGORY category)
    {
        var modules = new ShipModule?[SlotCount];
        for (var slot = 0u; slot < SlotCount; slot++)
            if (Reference.GetModule(category, slot) is { } module)
                modules[slot] = new ShipModule(slot, module);
        return modules;
    }

    private static void SetLevels(ShipModule?[] modules, params ReadOnlySpan<uint> levels)
    {
        for (var slot = 0; slot < SlotCount; slot++)
            if (modules[slot] is { } module)
                module.Upgrade = levels[slot];
    }
}
