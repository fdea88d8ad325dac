using OVMod.Stats;

namespace OVMod.UI;

/// <summary>Holds the stats that a subclass draws, and optional defaults to show beside them. Nothing is drawn before the component's first frame.</summary>
public class StatInfo : Component
{
    /// <summary>Shows five totals (attack, defence, life, critical and dodge chance) in place of every single stat.</summary>
    protected bool m_abilityView;
    protected uint m_level = 1;
    protected bool m_started;
    protected Collection? m_statList, m_defStatList;
    protected Controller m_statController;
    protected readonly Controller m_defStatController = new();
    protected List<Controller> m_variants = [];
    private readonly Controller m_preview = new();

    public StatInfo() => m_statController = m_preview;

    public void SetLevel(uint level) => m_level = level;

    public virtual void SetStatList(Collection? statList, Collection? defStatList = null)
    {
        m_statList = statList;
        m_variants = [];
        m_statController = m_preview;
        Load(m_preview, statList, m_level);
        SetDefaults(defStatList);
    }

    /// <summary>Shows things of one kind that differ a little: for each value the lowest and the highest.</summary>
    public void SetVariants(IEnumerable<Collection> variants)
    {
        var all = variants.ToList();
        SetStatList(all.FirstOrDefault());
        m_variants = all.ConvertAll(stats =>
        {
            var controller = new Controller();
            Load(controller, stats, m_level);
            return controller;
        });
        if (m_started)
            UpdateStatus();
    }

    /// <summary>Shows the unit's current values beside its defaults.</summary>
    public void SetStatList(Instance.Character unit)
    {
        m_variants = [];
        m_statController = unit.StatController;
        m_statList = unit.StatController.StatList;
        SetDefaults(unit.DefaultStatList);
    }

    protected static void Load(Controller controller, Collection? statList, uint level)
    {
        controller.Level = level;
        controller.SetBaseInfo(statList ?? new Collection());
        controller.Reset();
    }

    protected virtual void UpdateStatus() => Clear();

    protected virtual void Clear() { }

    protected override void OnStart()
    {
        UpdateStatus();
        m_started = true;
    }

    private void SetDefaults(Collection? defStatList)
    {
        m_defStatList = defStatList;
        Load(m_defStatController, defStatList, 1);
        if (m_started)
            UpdateStatus();
    }
}
