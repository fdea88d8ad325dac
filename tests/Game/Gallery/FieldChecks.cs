using OVMod.Cam;
using OVMod.Engine;
using OVMod.Engine.Rendering;
using OVMod.Engine.Ui;
using OVMod.Entity;
using OVMod.Scene;
using OVMod.SubSystem;
using OVMod.Tools.Gallery;
using OVMod.UI;

namespace OVMod.Tests.Game.Gallery;

public sealed class FieldChecks : IShelfChecks
{
    public Dictionary<string, PieceCheck> Checks => new()
    {
        ["flat-meshes"] = FlatMeshes,
        ["jumping-pad"] = JumpingPad,
        ["free-cameras"] = FreeCameras,
        ["group-camera"] = (game, holder) =>
        {
            game.Play("run 1.5");
            var (watch, eye) = (holder.Get<Watch>()!, holder.GetBelow<Camera>()!.Node);
            Assert.True(watch.m_groupPivot!.MaxDistance > 1);
            Assert.Equal(5 + watch.m_groupPivot.MaxDistance, watch.m_groupPivot.Node.WorldPosition.Z - eye.WorldPosition.Z, 1.5);
        },
        ["anchored-camera"] = (game, holder) =>
        {
            game.Play("run 1");
            Assert.Equal(Vector3.Zero, holder.GetBelow<Camera>()!.Node.WorldPosition);
        },
        ["frame-cut"] = (game, holder) =>
        {
            var eye = holder.GetBelow<Camera>()!.Node;
            Assert.Equal("Front", eye.Parent!.Name);
            game.Play("run 2.5");
            Assert.Equal("Side", eye.Parent!.Name);
            Assert.Equal(1, Vector3.Dot(eye.Forward, Vector3.Normalize(-eye.WorldPosition)), 0.001);
        },
        ["silhouettes"] = (game, holder) =>
        {
            game.Play("run 1");
            var unit = holder.GetBelow<Silhouette>()!.Node;
            Assert.All(unit.GetAllBelow<ModelView>(), view => Assert.Equal(new Color(0, 1, 0), view.Silhouette));
            unit.Get<FieldShelf.Marked>()!.Enabled = false;
            game.Play("run 1");
            Assert.All(unit.GetAllBelow<ModelView>(), view => Assert.Equal(Color.Clear, view.Silhouette));
        },
        ["hidden-mark"] = (game, holder) =>
        {
            game.Play("run 1");
            Assert.Equal(2, holder.GetAllBelow<DangerView>().FindAll(static mark => mark.Left < mark.Seconds).Count);
        },
        ["harmless-ship-shot"] = (_, holder) =>
        {
            var shot = holder.GetBelow<BattleshipProjectile>()!.Node;
            var last = Vector3.Zero;
            Assert.True(HeadlessGame.Until(() => !shot.Alive() || (last = shot.WorldPosition).Y < -1, 2));
            Assert.InRange(last.Y, 1.9f, 2.3f); // it has exploded on top of the force field
            Assert.Equal(2, OVPoolManager.ActivatedCount); // the explosion, and the force field's effect
        },
        ["own-lesson"] = OwnLesson,
        ["lesson-steps"] = LessonSteps,
    };

    private static void FlatMeshes(HeadlessGame game, Node holder)
    {
        var (ring, disc, corner) = (holder.GetBelow<BuildCircleMesh>()!, holder.GetBelow<BuildFilledCircleMesh>()!, holder.GetBelow<Triangle>()!);
        game.Play("run 1");
        Assert.Equal(120, ring.endAngle, 2.5);
        Assert.Equal((17, disc.radius), (Mesh(disc).Vertices.Length, Mesh(disc).Vertices[1].Y), (a, b) => a.Item1 == b.Item1 && Math.Abs(a.Item2 - b.Item2) < 1.5f);

        // The pairs of vertices and the segments of an arc with two caps, of a full ring, and of an arc that is too short to be visible.
        foreach (var (end, pairs, segments) in new[] { (90f, 18, 17), (360f, 60, 60), (3f, 0, 0) })
        {
            ring.endAngle = end;
            ring.RecalculateMesh();
            Assert.Equal((pairs, segments), Mesh(ring).IsHidden ? (0, 0) : (Mesh(ring).Vertices.Length / 2, Mesh(ring).Triangles.Length / 6));
        }

        corner.SetVertexPoint(1, new Vector3(60, 50, 0));
        corner.SetVertexPoint(3, Vector3.One);
        Assert.Equal(new Vector3(30, 0, 0), corner.GetCenterPoint());

        static FlatMesh Mesh(Component builder) => builder.Node.Get<FlatMesh>()!;
    }

    private static void JumpingPad(HeadlessGame game, Node holder)
    {
        game.Play("run 0.5");
        var (pad, pinch) = (Loop.FindFirst<OVVirtualPadBase>()!, Loop.FindFirst<OVPinchZoom>()!);
        var start = new Vector2(200, 200);
        Assert.False(pad.m_displayGroup!.IsActive);

        Pointer.Down(start);
        game.Play("run 0.1");
        Pointer.Move(start + OVUISystem.ScreenToTouch(new Vector2(80, 0)));
        game.Play("run 0.1");
        Assert.Equal((true, 1f, 0f), (pad.m_displayGroup.IsActive, pad.AxisX, pad.Degrees));
        Assert.Equal(UiRoot.ToUnits(start).X + 30, pad.m_padBase!.WorldPosition.X, 0.1);

        // The base has followed, so a short way back already reverses the stick.
        Pointer.Move(start + OVUISystem.ScreenToTouch(new Vector2(5, 0)));
        Pointer.Down(new Vector2(Screen.Width - 10, 200), id: 1);
        game.Play("run 0.1");
        Assert.Equal(-0.5, pad.AxisX, 0.01);

        var zoom = pinch.m_zoomValue;
        Pointer.Move(new Vector2(Screen.Width - 110, 200), id: 1);
        game.Play("run 0.1");
        Assert.Equal(zoom + 50, pinch.m_zoomValue, 0.1);

        Pointer.Up(start);
        game.Play("run 0.1");
        Assert.False(pad.IsDragging || pad.m_displayGroup.IsActive);
    }

    private static void FreeCameras(HeadlessGame game, Node holder)
    {
        var (flying, mouse) = (holder.GetBelow<FlyThroughCamera>()!.Node, holder.GetBelow<OVMouseLook>()!.Node);
        Move(100);
        Move(200);
        Assert.Equal((0, 20), (Yaw(flying), Yaw(mouse)));

        Pointer.IsRightDown = true;
        Move(300);
        InputAxes.Acceleration = Vector3.UnitX;
        game.Play("key W 1");
        InputAxes.Acceleration = Vector3.Zero;
        Assert.Equal(10, Yaw(flying));
        Assert.True(flying.WorldPosition is { X: > 0.5f, Z: > -3 });
        Assert.InRange(Yaw(holder.GetBelow<OVMobileLook>()!.Node), 27, 36);
        Assert.Equal(45, Yaw(holder.GetBelow<OVLook>()!.Node));

        static int Yaw(Node node) => (int)MathF.Round(node.Euler.Y);

        void Move(float x)
        {
            Pointer.Move(new Vector2(x, 300));
            game.Play("run 0.2");
        }
    }

    private static void OwnLesson(HeadlessGame game, Node holder)
    {
        // A chapter of the tutorial begins and ends in the scene.
        var lessons = TutorialManager.Instance!;
        Assert.True(HeadlessGame.Until(() => Play.Instance.Alive()));
        typeof(TutorialManager).GetProperty(nameof(lessons.ReservedChapter))!.SetValue(lessons, OVMod.Data.TutorialTable.Instance.Find("TGUIDE04"));
        Assert.True(HeadlessGame.Until(() => lessons.ActivatedChapter is not null));
        game.Play("run 0.1");
        lessons.EndChapter(isSkip: true, null);
        game.Play("wait PLAY_WAVE_CAPTION");

        Assert.True(HeadlessGame.Until(() => Play.Instance!.Node.GetBelow<ScriptFlow>()!.CurrentState == "Talk"));
        game.Play("run 0.5");
        var scene = (KWTutorialScene)Play.Instance!;
        Assert.Equal(("FoeView", false), (scene.m_mainCamera!.Node.Parent!.Name, scene.VirtualController!.Node.IsActive));
        Assert.True(DialogManager.IsOpen("DEV_JUMPING_PAD_DIALOG"));

        DialogManager.Instance!.Close("COMMON_GUIDE_DIALOG");
        game.Play("wait PLAY_AREA_CAPTION", "wait Controls/Stick");
        Assert.NotEqual("FoeView", scene.m_mainCamera.Node.Parent?.Name);

        var unit = scene.Participant!.GetActivatedCharacterEntity()!;
        var most = unit.MaxLife;
        unit.Life = most / 3;
        scene.OnHitLocalCharacterInstance(unit, 1);
        Assert.True(unit.MaxLife > most);

        unit.OnDeath();
        game.Play("wait PLAY_START_CAPTION");
        Assert.True(HeadlessGame.Until(() => !scene.Alive()));
    }

    private static void LessonSteps(HeadlessGame game, Node holder)
    {
        Reach("Slow");
        var scene = Play.Instance!;
        var unit = scene.Participant!.GetActivatedCharacterEntity()!;
        Assert.Equal(0.5f, unit.ActionSpeed);

        unit.SetPosition(new Vector3(4, 0, 0));
        Reach("Back");
        Assert.Equal(0, Vector3.Distance(unit.GetPosition(), new Vector3(0, 0, -4)), 0.3);

        Reach("Giant");
        game.Play("run 1");
        Assert.Equal((42f, "progress"), (scene.m_mainCamera!.FieldOfView, scene.CurStateName));

        Reach("End");
        Assert.False(unit.Alive());
        game.Play("wait Tunnel 60");

        static void Reach(string state) => Assert.True(HeadlessGame.Until(() => Play.Instance.OrNull()?.Node.GetBelow<ScriptFlow>()?.CurrentState == state), state);
    }
}
