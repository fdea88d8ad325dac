/*
 * Shows a stage's mark at the position of its PlanetPointer. Activate ties the mark to a place and
 * a callback, and UpdateStatus refreshes it from that place's stage, so it has to run again
 * whenever the stage or the selection changes. OnLateUpdate follows the place and sets the size by
 * distance. The two scales are separate: the node's depends on the distance, that of m_rootGroup
 * on the selection.
 */
using System.Globalization;
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>The mark of a stage, with its number and badges, and with its name while it is selected. It gets smaller with the distance.</summary>
public class PlanetIndicator : Floating
{
    /// <summary>
    /// Up to a distance of 70 the scale is 1, at 85 it is (100 - 85) / 30 = 0.5. The lines
    /// disappear at 92.5, where it reaches 0.25.
    /// </summary>
    private const float FullUntil = 70, GoneAt = 100, SmallestWithLines = 0.25f, TweenSeconds = 0.5f;

    private Label? m_indexLabel, m_titleLabel, m_labelEmphasis;
    private Node? m_complete, m_incomplete, m_bossIndicator, m_normalIndicator, m_rootGroup, m_infoPanel;
    /// <summary>
    /// m_diffObjects is indexed by the stage's difficulty; of m_playGrade, as many are lit as
    /// badges were won.
    /// </summary>
    private Node[] m_diffObjects = [], m_playGrade = [];
    private float m_activeScale = 1, m_inactiveScale = 0.6f;
    private PlanetPointer? m_point;
    private Action? m_callback;
    private bool m_isActivated;

    /// <summary>The stage; null for a mark without one.</summary>
    public Stage? Stage { get; private set; }

    public void Activate(PlanetPointer point, Action? callback)
    {
        (m_point, m_callback) = (point, callback);
        Activate(point.Node.WorldPosition);
        UpdateInfo();
    }

    /// <summary>Updates the mark and sets its scale to 0 for the opening animation.</summary>
    public void UpdateInfo()
    {
        UpdateStatus();
        Node.Scale = Vector3.Zero;
    }

    public void UpdateStatus()
    {
        if (m_rootGroup.Alive())
        {
            var scale = m_isActivated ? m_activeScale : m_inactiveScale;
            OVTransform.ScaleTo(m_rootGroup, new Vector3(scale, scale, 1), TweenSeconds);
        }
        // Has to come first, because it sets the Stage that the rest of the method reads.
        SetDefaultInfo(m_point.OrNull()?.Stage);
        ActiveInfo(m_isActivated);
        if (Stage is not { } stage)
            return;
        m_titleLabel.Print(stage.Title);
        m_labelEmphasis.Reveal(stage.Emphasis.Length > 0);
        m_labelEmphasis.Print(stage.Emphasis.Length > 0 ? TextTable.Localization("CAMPAIGN_" + stage.Emphasis) : "");
        var isBoss = string.Equals(stage.Emphasis, "BOSS", StringComparison.OrdinalIgnoreCase);
        m_bossIndicator.Reveal(isBoss);
        m_normalIndicator.Reveal(!isBoss);
        // A record whose play time is 0 counts as not played and shows no badges.
        var badges = PlayRecordManager.FindRecord(stage) is { PlayTime: not 0 } record ? record.Badge : 0;
        for (var i = 0; i < m_playGrade.Length; i++)
            m_playGrade[i].SetActive(i < badges);
        for (var i = 0; i < m_diffObjects.Length; i++)
            m_diffObjects[i].SetActive(i == stage.Diff);
    }

    public void SetDefaultInfo(Stage? stage)
    {
        Stage = stage;
        // The number is the last two digits of the id: 1005 gives 05. Only plain digits are
        // accepted; a sign or a space leaves the label empty.
        m_indexLabel.Print(stage is { Category: "PVE" } && int.TryParse(stage.Id, NumberStyles.None, CultureInfo.InvariantCulture, out var id)
            ? Utils.Format("{0:00}", id % 100) : "");
        var playable = stage is not null && PlayRecordManager.IsPlayable(stage);
        // Despite its name, m_complete marks a stage that is playable, not one that is completed.
        // A mark without a stage shows m_incomplete.
        m_complete.Reveal(playable);
        m_incomplete.Reveal(!playable);
    }

    public void SetActivate(bool active)
    {
        m_isActivated = active;
        UpdateStatus();
    }

    public void ActiveInfo(bool active)
    {
        if (!m_infoPanel.Alive())
            return;
        m_infoPanel.SetActive(active);
        // Only the height is animated, so the panel unfolds from the flat state that Collapse
        // leaves.
        OVTransform.ScaleTo(m_infoPanel, active ? Vector3.One : new Vector3(1, 0, 1), TweenSeconds);
    }

    public float CalculateScale() => ScaleAt(Distance);

    /// <summary>The scale of a mark at a distance from the camera: 1 when near, 0 from a distance of 100.</summary>
    public static float ScaleAt(float distance) => distance > FullUntil ? Math.Max((GoneAt - distance) / (GoneAt - FullUntil), 0) : 1;

    public void OnSelected() => m_callback?.Invoke();

    /// <summary>
    /// Whole units are enough for the order: 70.2 and 70.9 rank the same.
    /// </summary>
    public override int GetOrderValue() => (int)Distance;

    public override void ResetStatus()
    {
        base.ResetStatus();
        // The selection is cleared without the tween of SetActivate, so that the mark is closed at
        // once when it is used again.
        m_isActivated = false;
        Collapse();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_autoDisappear = false;
        Collapse();
    }

    protected override void OnLateUpdate()
    {
        if (m_point.Alive())
        {
            m_position = m_point.Node.WorldPosition;
            var scale = CalculateScale();
            m_point.EnableLine = scale > SmallestWithLines;
            Node.Scale = new Vector3(scale);
        }
        base.OnLateUpdate();
    }

    /// <summary>
    /// Without a camera or a place the distance is 0, which ScaleAt turns into full size.
    /// </summary>
    private float Distance => FloatingManager.MainCamera is { } camera && m_point.Alive()
        ? Vector3.Distance(camera.Node.WorldPosition, m_point.Node.WorldPosition) : 0;

    private void Collapse()
    {
        if (!m_infoPanel.Alive())
            return;
        m_infoPanel.Scale = new Vector3(1, 0, 1);
        m_infoPanel.SetActive(false);
    }
}
