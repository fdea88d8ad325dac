/*
 * Keeps a floating label, and on demand a ring on the ground, for the standing units of both
 * sides. Each late update first creates marks for units that have none, then refreshes those of
 * units still standing and gathers the rest, whose labels are destroyed after the loop. The two
 * switches can change at any time, because Show compares them with what is visible. Nothing
 * happens until the field and the camera are set.
 */
using OVMod.Engine.Rendering;
using OVMod.Engine.Ui;
using OVMod.Entity;

namespace OVMod.Tools.Arena;

/// <summary>Optional marks in the arena: the state of each unit, and the range of its actions.</summary>
[Order(Orders.FloatingWidgets)]
public sealed class ArenaMarks : Component
{
    private sealed class Mark
    {
        public required Actor Unit;
        public required Node Node;
        public required Label Label;
        /// <summary>
        /// Stays null until ranges are first shown. The ring hangs from the unit's node, so
        /// destroying the label's node does not remove it.
        /// </summary>
        public Node? Range;
        /// <summary>
        /// The state and action that the label last showed, kept to tell when its text is out of
        /// date.
        /// </summary>
        public OVAIState? State;
        public Entity.Action? Action;
    }

    public ArenaField? m_field;
    public Camera? m_eye;

    /// <summary>The hidden label that is copied for each unit.</summary>
    public Node? m_thought;

    private readonly Dictionary<Actor, Mark> m_marks = [];
    /// <summary>
    /// Filled while m_marks is enumerated and emptied in the same update, so that the dictionary is
    /// not changed inside its own loop.
    /// </summary>
    private readonly List<Actor> m_gone = [];

    public bool ShowsRanges { get; set; }

    public bool ShowsThoughts { get; set; }

    protected override void OnLateUpdate()
    {
        if (m_field is null || m_eye is null)
            return;
        Tend(m_field.Friends);
        Tend(m_field.Foes);
        foreach (var (unit, mark) in m_marks)
            if (!ArenaField.IsStanding(unit))
                m_gone.Add(unit);
            else
                Show(mark);
        foreach (var unit in m_gone)
            if (m_marks.Remove(unit, out var mark))
                mark.Node.Destroy();
        m_gone.Clear();
    }

    private void Tend(IReadOnlyList<Actor> units)
    {
        for (var i = 0; i < units.Count; i++)
        {
            var unit = units[i];
            if (!ArenaField.IsStanding(unit) || m_marks.ContainsKey(unit) || m_thought is null)
                continue;
            var copy = m_thought.Clone();
            m_marks[unit] = new Mark { Unit = unit, Node = copy, Label = copy.Get<Label>()! };
        }
    }

    private void Show(Mark mark)
    {
        var isSeen = ShowsThoughts && Put(mark.Node, mark.Unit.Node.WorldPosition + new Vector3(0, 2.25f, 0));
        if (mark.Node.ActiveSelf != isSeen)
            mark.Node.SetActive(isSeen);
        var (state, action) = (mark.Unit.Controller?.CurState, mark.Unit.ActionTable?.CurAction);
        // A hidden label keeps its old pair, so a change that happened meanwhile is still noticed
        // when it is seen again.
        if (isSeen && (mark.State != state || mark.Action != action))
        {
            (mark.State, mark.Action) = (state, action);
            mark.Label.Text = action is not null ? $"{NameOf(state)}  [FFB02E]{action.m_name}[-]" : NameOf(state);
        }
        // Made only once, so the radius stays what it was at that moment.
        if (ShowsRanges && mark.Range is null)
            mark.Range = DrawRange(mark.Unit);
        if (mark.Range.Alive() && mark.Range.ActiveSelf != ShowsRanges)
            mark.Range.SetActive(ShowsRanges);
    }

    private static string NameOf(OVAIState? state) => state?.GetType().Name.Replace("OVAIState", "") ?? "-";

    /// <summary>Creates a ring with the radius of the unit's range.</summary>
    private static Node DrawRange(Actor unit)
    {
        const int corners = 56;
        var node = new Node("Range", unit.Node, unit.Node.Layer) { Position = new Vector3(0, 0.05f, 0) };
        var radius = unit.ActionTable?.MaxRange ?? 0;
        var isFriend = unit.Node.Layer == ArenaRoster.Player;
        var line = new LineView { Closed = true, Width = 0.035f, Dashes = 2, Colour = isFriend ? new Color(0.2f, 0.9f, 1.3f, 0.5f) : new Color(1.3f, 0.3f, 0.2f, 0.5f) };
        // A radius of 0, or of 100 and more, gets no points; the node still exists, so Show does
        // not create another one each frame. Otherwise corner 14 of 56 is a quarter turn and lies
        // at (radius, 0, 0).
        for (var i = 0; i < corners && radius is > 0 and < 100; i++)
            line.Points.Add(new Vector3(MathF.Sin(MathF.Tau * i / corners), 0, MathF.Cos(MathF.Tau * i / corners)) * radius);
        node.Add(line);
        return node;
    }

    /// <summary>Moves a widget to a place of the scene. Returns false when that is behind the camera.</summary>
    private bool Put(Node widget, Vector3 place)
    {
        var seen = m_eye!.ToViewport(place);
        if (seen.Z <= 0)
            return false;
        widget.Position = new Vector3(UiRoot.FromViewport(new Vector2(seen.X, seen.Y)), 0);
        return true;
    }
}
