using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A map of the units around the player. Near units are dots, and far ones are arrows on the rim.</summary>
public class RadarDialog : Dialog
{
    private static RadarDialog? s_instance;

    private Panel[] m_managedSubPanels = [];

    /// <summary>Radar units for one unit of the scene.</summary>
    private float m_scaleFactor = 10;
    private float m_radius = 50;

    /// <summary>The hidden dot that is copied for each unit.</summary>
    private Node? m_indicatorTemplate;
    private readonly Stack<RadarIndicator> m_indicatorPool = [];
    private readonly Dictionary<int, RadarIndicator> m_indicatorTable = [];

    /// <summary>The object at the radar's centre.</summary>
    public static Node? Center { get; set; }

    /// <summary>Adds an object to the radar. Returns false while no radar is open.</summary>
    public static bool AddTarget(Node transform, Color color) => AddTarget(transform, color, 0);

    public static bool AddTarget(Node transform, Color color, int depth) => s_instance.OrNull()?.Add(transform, color, depth) ?? false;

    public static void RemoveTarget(Node transform) => s_instance.OrNull()?.Remove(transform);

    public static void Show(bool isSeen) => s_instance.OrNull()?.Get<UiPanel>()?.Alpha = isSeen ? 1 : 0;

    /// <summary>Turns the radar round, for a camera that looks the other way.</summary>
    public static void TurnAbout() => s_instance.OrNull()?.m_indicatorTemplate.OrNull()?.Parent?.Rotation = Angles.FromEuler(0, 0, 180);

    protected override void OnCreate()
    {
        base.OnCreate();
        s_instance = this;
        m_indicatorTemplate.Reveal(false);
        Bus.Listen(Message.LEVEL_START, OnStartLevel);
        Bus.Listen(Message.LEVEL_CLEAR, OnEndLevel);
        Bus.Listen(Message.LEVEL_FAILED, OnEndLevel);
    }

    protected override void OnDestroy()
    {
        if (s_instance == this)
            s_instance = null;
        base.OnDestroy();
    }

    private void OnStartLevel()
    {
        foreach (var panel in m_managedSubPanels)
            panel.Open();
    }

    private void OnEndLevel()
    {
        foreach (var panel in m_managedSubPanels)
            panel.Close();
    }

    protected virtual bool Add(Node target, Color color, int depth)
    {
        if (m_indicatorTable.ContainsKey(target.Id))
        {
            Log.Warning($"ALREADY EXIST TARGET IN RADAR - TARGET NAME: {target.Name}, UNIQUE ID: {target.Id}");
            return false;
        }
        if (!m_indicatorPool.TryPop(out var indicator))
            indicator = m_indicatorTemplate.OrNull()?.Clone(m_indicatorTemplate!.Parent).Get<RadarIndicator>();
        if (indicator is null)
            return false;
        indicator.Node.SetActive(true);
        indicator.SetTarget(target, color, depth);
        m_indicatorTable[target.Id] = indicator;
        return true;
    }

    protected virtual void Remove(Node target)
    {
        if (!m_indicatorTable.Remove(target.Id, out var indicator) || !indicator.Alive())
            return;
        indicator.Node.SetActive(false);
        m_indicatorPool.Push(indicator);
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        if (!Center.Alive())
            return;
        foreach (var indicator in m_indicatorTable.Values)
        {
            var isSeen = indicator.UpdatePosition(Center.WorldPosition, m_scaleFactor, m_radius);
            if (indicator.Node.ActiveSelf != isSeen)
                indicator.Node.SetActive(isSeen);
        }
    }
}
