/*
 * Shares an episode's stages out among the PlanetPointer places below its node and turns a pivot
 * until the wanted place faces the viewer. OnCreate collects the places, so it has to run before
 * Initialize, which assigns the stages. Build only finds a place; the caller selects it and asks
 * for the turn. RotateTo and dragging change nothing but m_angle, and OnLateUpdate moves the pivot
 * towards it. Release clears lines and marks, and is called before the planet is given up.
 */
using OVMod.Cam;
using OVMod.Data;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Turns an episode's planet, and assigns the stages to the places on it.</summary>
public class OVPlanetController : Component
{
    /// <summary>
    /// m_rotationFactor sets the speed of easing and also divides the drag distance. At 1, a frame
    /// of 0.02 seconds covers 2 percent of the remaining turn, and a drag of 10 adds 10 degrees.
    /// </summary>
    private float m_radius = 50.6f, m_rotationFactor = 1;
    private Color m_lineColour = Color.White;

    private Node? m_rotatePivot;
    private float m_angle;
    private PlanetPointer[] m_pointArray = [];
    private Action<float>? m_planetRotationCallback;
    private Action<PlanetPointer>? m_callback;

    /// <summary>The places that have a stage, in the order of the route.</summary>
    public PlanetPointer[] Points => Array.FindAll(m_pointArray, point => point.Stage is not null);

    public void Initialize(Episode episode, Stage? validStage, Node? rotatePivot, Action<PlanetPointer>? callback)
    {
        (m_rotatePivot, m_callback) = (rotatePivot, callback);
        // Has to come before the loop, which hides the places that were left without a stage.
        SetEpisode(episode, validStage);
        foreach (var point in m_pointArray)
        {
            if (point.Stage is null)
                point.Node.SetActive(false);
            else
                point.Initialize(m_radius, m_callback);
        }
    }

    /// <summary>Assigns the episode's stages to the places. Each kind of place gets the stages of its kind, in their order.</summary>
    public void SetEpisode(Episode episode, Stage? validStage)
    {
        var stages = StageTable.Instance.GetStageList(episode.Id, validStage?.Diff ?? 0);
        foreach (var kind in m_pointArray.GroupBy(point => point.m_type))
        {
            // The enumerator runs on through the places of one kind. With three places and two
            // stages, the third place gets null.
            using var next = stages.Where(stage => stage.Category == kind.Key).GetEnumerator();
            foreach (var point in kind)
                point.SetStage(next.MoveNext() ? next.Current : null);
        }
    }

    /// <summary>Returns the place to show first: that of the given stage, or of the one that the player has reached.</summary>
    public PlanetPointer? Build(Stage? stage)
    {
        // Without a given stage the last played one decides. If it is completed, its successor is
        // taken, provided that it is playable and in the same episode; otherwise the stage stays
        // null.
        if (stage is null && StageTable.Instance.Find(PlayRecordManager.LastRecordId) is { } last)
        {
            stage = last;
            if (PlayRecordManager.IsCompleted(last))
            {
                stage = StageTable.Instance.NextStage(last);
                if (stage is not null && (!PlayRecordManager.IsPlayable(stage) || stage.Episode != last.Episode))
                    stage = null;
            }
        }
        // A null stage selects the furthest playable place of the route. The result is null if no
        // place matches, for example for a stage of another episode.
        return Array.FindLast(m_pointArray, point => point.Stage is { } own && (stage is null ? PlayRecordManager.IsPlayable(own) : own.Id == stage.Id));
    }

    /// <summary>Sets the angle towards which the planet turns.</summary>
    public void RotateTo(float angle) => m_angle = angle;

    /// <summary>The angle at which a place of the planet faces the viewer.</summary>
    public float AngleTo(PlanetPointer point)
    {
        // Measured within the pivot, so the result does not depend on how far the planet is turned
        // at the moment.
        var place = m_rotatePivot.Alive() ? m_rotatePivot.ToLocal(point.Node.WorldPosition) : point.Node.WorldPosition;
        // A place at (0, 0, -1) gives 0 degrees, one at (1, 0, 0) gives 90.
        return MathF.Atan2(place.X, -place.Z) * Angles.ToDegrees;
    }

    public void UpdateDifficulty(int diff)
    {
        foreach (var point in m_pointArray)
            point.UpdateStatus(diff);
    }

    public void SetRotationCallback(Action<float>? callback) => m_planetRotationCallback = callback;

    public void Release()
    {
        foreach (var point in m_pointArray)
            point.ClearLine();
        if (PlanetIndicatorDriver.IsValidInstance)
            PlanetIndicatorDriver.Instance!.DestroyAll();
    }

    protected override void OnCreate()
    {
        Get<TouchDelegater>()?.SetCallback(OnDragStart, OnDrag, static (_, _) => true);
        // Sorted by index, the array follows the route. Points, the sharing of stages and the
        // search from the end in Build rely on this order.
        m_pointArray = [.. Node.GetAllBelow<PlanetPointer>(true).OrderBy(point => point.m_index)];
    }

    protected override void OnEnable()
    {
        if (PlanetIndicatorDriver.IsValidInstance)
            PlanetIndicatorDriver.Instance!.Enable(true);
        foreach (var point in m_pointArray)
            point.Build(m_lineColour);
    }

    protected override void OnDisable()
    {
        // The pivot is handed in from outside and outlives the planet, so it must not keep the
        // turn for the next one.
        if (Scene.Lobby.Instance is { m_cameraAnchor: not null } && m_rotatePivot.Alive())
            m_rotatePivot.Rotation = Quaternion.Identity;
        if (PlanetIndicatorDriver.IsValidInstance)
            PlanetIndicatorDriver.Instance!.Enable(false);
    }

    protected override void OnLateUpdate()
    {
        if (!m_rotatePivot.Alive())
            return;
        // Limited to 1, so that a very long frame ends exactly at the target.
        var share = Math.Min(GameTime.Delta * m_rotationFactor, 1);
        m_rotatePivot.Rotation = Quaternion.Slerp(m_rotatePivot.Rotation, Target, share);
        m_planetRotationCallback?.Invoke(m_rotatePivot.Euler.Y);
    }

    private Quaternion Target => Angles.FromEuler(new Vector3(0, m_angle, 0));

    private bool OnDragStart(Vector2 position, Vector2 delta)
    {
        // Finishes a turn that is still easing, so that the drag starts from m_angle and not from
        // somewhere on the way.
        if (m_rotatePivot.Alive())
            m_rotatePivot.Rotation = Target;
        m_planetRotationCallback?.Invoke(m_angle);
        return true;
    }

    private bool OnDrag(Vector2 position, Vector2 delta)
    {
        if (!m_rotatePivot.Alive())
            return true;
        m_angle += delta.X / m_rotationFactor;
        m_planetRotationCallback?.Invoke(m_angle);
        return true;
    }
}
