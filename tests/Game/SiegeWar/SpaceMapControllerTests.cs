/*
 * Drives the camera of the space map with a simulated pointer and wheel. The constructor builds a
 * small rig: a pan node that moves over the map, and below it an anchor that holds the eye. Each
 * test then sends input, lets the motion settle and compares positions, since the camera needs
 * some frames to arrive.
 */
using OVMod.Engine;
using OVMod.Engine.Templates;
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod.Tests.Game.SiegeWar;

public sealed class SpaceMapControllerTests : UiTest
{
    /// <summary>
    /// The eye's offset from the pan node at full distance. Zooming scales it.
    /// </summary>
    private static readonly Vector3 s_eye = new(0, 700, -600);

    private readonly Node m_pan, m_anchor;
    private readonly SpaceMapController m_rig;

    public SpaceMapControllerTests()
    {
        var node = new Node("Rig");
        // The node stays inactive until both fields are set, so the controller does not start
        // without its camera nodes.
        node.SetActive(false);
        m_pan = new Node("Pan", node);
        m_anchor = new Node("Anchor", m_pan) { Position = s_eye };
        node.Add<Cam.TouchDelegater>();
        m_rig = node.Add<SpaceMapController>();
        Member.Find(typeof(SpaceMapController), "cameraController")!.Set(m_rig, m_pan);
        Member.Find(typeof(SpaceMapController), "cameraAnchor")!.Set(m_rig, m_anchor);
        node.SetActive(true);
        m_rig.SetCameraPosition(new Vector3(0, 0, 1500));
        Settle();
    }

    [Fact]
    public void The_map_follows_the_pointer_and_the_wheel_within_its_bounds()
    {
        Drag(new Vector2(40, 20));
        // Each pixel moves the map by 2.5 units against the pointer: 40 and 20 pixels give -100 in
        // X and -50 in Z, from 1500 to 1450.
        Near(new Vector3(-100, 0, 1450), m_pan.Position);
        m_rig.SetCameraPosition(new Vector3(9000, 0, -9000));
        Pointer.Scroll(new Vector2(0, 50));
        Settle();
        // Both targets lie outside the map, so the position stops at its edge. The wheel likewise
        // stops at 0.45 of the full distance.
        Near(new Vector3(2500, 0, 800), m_pan.Position);
        Near(m_pan.Position + s_eye * 0.45f, m_anchor.WorldPosition);
    }

    [Fact]
    public void In_focus_the_view_stays_with_its_object_and_comes_back_afterwards()
    {
        var planet = new Node("Planet") { Position = new Vector3(300, 0, 900) };
        m_rig.SetFocusedMode(planet);
        Pointer.Scroll(new Vector2(0, 3));
        Drag(new Vector2(40, 20));
        // The eye stands 45 beside and 120 before the planet, and neither wheel nor drag has moved
        // it.
        Near(new Vector3(345, 0, 780), m_anchor.WorldPosition);
        m_rig.ResetFocusMode();
        Settle();
        // The old place and distance return, so the wheel turned in focus has left no trace.
        Near(new Vector3(0, 0, 1500) + s_eye, m_anchor.WorldPosition);
        Drag(new Vector2(40, 0));
        Near(new Vector3(-100, 0, 1500), m_pan.Position);
    }

    [Fact]
    public void Dragging_and_the_wheel_also_work_on_a_mark_of_the_map()
    {
        m_rig.Get<Cam.TouchDelegater>()!.Enabled = false; // in the game it ignores touches that begin on a widget
        var marks = Make<SpaceMapSurface>("Marks").Node;
        // The mark is large enough that the drag begins on it.
        Make<Widget>("Mark", marks, mark => mark.Size = new Vector2(1280, 720)).Node.Add<Button>();
        Settle();

        Drag(new Vector2(40, 20));
        // Up to 10 of the 40 pixels may be lost, which is 25 units.
        Assert.InRange(m_pan.Position.X, -100, -75); // the first pixels only start the drag
        Pointer.Scroll(new Vector2(0, 50));
        Settle();
        Near(m_pan.Position + s_eye * 0.45f, m_anchor.WorldPosition);
    }

    /// <summary>
    /// Frames run after each step, so that press, move and release are seen one after the other.
    /// </summary>
    private static void Drag(Vector2 by)
    {
        var from = new Vector2(400, 300);
        Pointer.Down(from);
        Settle();
        Pointer.Move(from + by);
        Settle();
        Pointer.Up(from + by);
        Settle();
    }

    private static void Settle()
    {
        // 60 frames of 0.04 seconds give the camera 2.4 seconds to come to rest.
        for (var i = 0; i < 60; i++)
            Loop.Frame(0.04f);
    }

    private static void Near(Vector3 wanted, Vector3 found) => Assert.True(Vector3.Distance(wanted, found) < 1, $"{found} is not {wanted}");
}
