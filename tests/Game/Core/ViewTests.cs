using OVMod.Engine;
using OVMod.Engine.Rendering;

namespace OVMod.Tests.Game.Core;

/// <summary>Tests the 3D views behind the screens, and the fade between scenes.</summary>
public sealed class ViewTests : IDisposable
{
    public ViewTests() => Loop.Reset();

    public void Dispose() => Loop.Reset();

    [Fact]
    public void Views_come_back_in_turn_and_the_camera_finds_home()
    {
        var home = new Node("Home");
        var rig = new Node("Eye", home).Add<Camera>();
        var controller = new OVCameraAction { m_camera = rig };
        rig.Node.Add(controller);
        var places = new[] { "A", "B" }.ToDictionary(name => name, name => new Node("Eye " + name) { Position = new Vector3(name[0], 0, 0) });
        DisplayGroup.Group Group(string name, string? eye) => new()
        {
            m_name = name,
            m_objects = [new Node("Set " + name)],
            m_cameraPosition = eye is null ? null : places[eye],
            m_attachInfo = [.. new[] { "slot_2", "slot_0", "slot_1" }.Select(slot => new DisplayGroup.AttachInfo { m_transform = new Node(slot), m_layer = "Display" })],
        };
        DisplayGroup.Group a = Group("A", "A"), b = Group("B", "B"), plain = Group("Plain", null);
        var views = new DisplayGroup { m_groupArray = [a, b, plain], m_cameraController = controller };
        new Node("Views").Add(views);

        Assert.Null(views.Active("unknown"));
        views.Active("A");
        views.Active("B");
        views.Active("Plain");
        Assert.Same(home, rig.Node.Parent);
        Assert.Same(plain, DisplayGroup.Current);
        views.Restore();
        Assert.Equal('B', rig.Node.WorldPosition.X);
        Assert.Equal((false, true), (a.m_objects[0].IsActive, b.m_objects[0].IsActive));

        var unit = new Node("Unit");
        var arm = new Node("Arm", unit);
        Assert.Equal("slot_2", b.Attach(2, unit)!.Name);
        Assert.Equal("Display", Layers.Name(arm.Layer));
        Assert.Null(b.Attach(3, unit));

        views.Restore();
        views.Restore(); // the scene has no view of its own
        Assert.Null(DisplayGroup.Current);
        Assert.False(a.m_objects[0].IsActive);
    }

    [Fact]
    public void The_newest_fade_counts_and_one_of_no_time_ends_at_once()
    {
        var cover = new Node("Cover");
        var sprite = cover.Add<OVMod.Engine.Ui.Sprite>();
        OVFadeController.SetFadeColor(Color.Black); // called before the fade's widget exists
        cover.Add(new OVFadeController { m_startAtFadeIn = false });
        Loop.Frame(0.1f);
        Assert.Equal(Color.Black, sprite.Color);

        var told = new List<string>();
        OVFadeController.FadeOut(1, () => told.Add("out"));
        Assert.Equal(0.5f, OVFadeController.FadeIn(0.5f, () => told.Add("in")));
        GameTime.Scale = 0;
        Loop.Frame(0.1f);
        Assert.True(OVFadeController.IsProgress && sprite.Color.A > 0.9f);
        GameTime.Scale = 1;
        Assert.True(Loop.RunUntil(() => !OVFadeController.IsProgress, 1, 0.1f));
        Assert.False(sprite.Enabled);
        OVFadeController.FadeIn(0, () => told.Add("at once"));
        Assert.False(OVFadeController.IsProgress);
        Assert.Equal(["in", "at once"], told);
    }
}
