/*
 * Tests what Drawables.Gather collects from the running scene into a RenderList, and how a Camera
 * maps places to viewport points. Gather is given only the list and finds cameras, views and
 * lights by itself, so nodes left over from another test would change the counts; that is why Loop
 * is reset before and after each test. Eye and Arm supply the camera and the one-box model that
 * the tests share.
 */
using OVMod.ContentBuilder.Models;
using OVMod.Engine;
using OVMod.Engine.Models;
using OVMod.Engine.Rendering;

namespace OVMod.Tests.Engine.Rendering;

public class DrawablesTests : IDisposable
{
    private const string Tones = """<Tones><Set name="plain"><Tone name="armour" colour="#808080"/></Set><Set name="foe"><Tone name="armour" colour="#FF0000"/></Set></Tones>""";

    public DrawablesTests() => Loop.Reset();
    public void Dispose() => Loop.Reset();

    /// <summary>
    /// The model gets "plain" as its own tone set, so a view that names no other is grey. Its hand
    /// is joint 1, which the test of held things poses by that index.
    /// </summary>
    private static Model Arm() => ModelReader.Read("arm", _ => """
        <Model tones="plain" reach="0"><Joint name="hand" at="0,1,0"><Box tone="armour" size="1,1,1"/></Joint></Model>
        """, ToneSets.Parse(Tones, "tones"));

    private static Camera Eye(Vector3 at, params string[] layers)
    {
        var camera = new Camera { Layers = layers };
        new Node("Eye") { Position = at }.Add(camera);
        return camera;
    }

    [Fact]
    public void Places_and_viewport_points_lead_back_to_each_other()
    {
        var camera = Eye(new(3, 2, -5));
        camera.Node.Euler = new(20, 35, 0);
        foreach (var half in new[] { 0f, 4f })
        {
            camera.HalfHeight = half;
            var place = new Vector3(6, 1, 4);
            // The way there and back must agree for both values of HalfHeight, with the camera
            // turned about two axes so that a swapped or mirrored axis shows.
            Assert.Equal(0, Vector3.Distance(place, camera.FromViewport(camera.ToViewport(place))), 1e-3f);
            // A place behind the camera has a negative Z. One to the upper right has X and Y above
            // .5, the middle of the view.
            Assert.True(camera.ToViewport(camera.Node.ToWorld(new(0, 0, -2))).Z < 0);
            Assert.True(camera.ToViewport(camera.Node.ToWorld(new(1, 1, 5))) is { X: > .5f, Y: > .5f });
            camera.GetRay(new(.3f, .8f), out var from, out var way);
            // Any point on the ray must appear at the viewport point it was made from; 7 is just
            // some distance along it.
            var seen = camera.ToViewport(from + way * 7);
            Assert.Equal((.3f, .8f), (MathF.Round(seen.X, 3), MathF.Round(seen.Y, 3)));
        }
    }

    [Fact]
    public void A_picture_holds_what_its_cameras_see_and_nothing_else()
    {
        Eye(default, "Player");
        var model = Arm();
        var seen = new Node("Seen", layer: Layers.Index("Player"));
        seen.Add(new ModelView { Model = model, Tones = ToneSets.Parse(Tones, "tones").Find("foe") });
        new Node("Hidden", layer: Layers.Index("Enemy")).Add(new ModelView { Model = model });
        var off = new Node("Off", layer: Layers.Index("Player"));
        off.Add(new ModelView { Model = model });
        off.SetActive(false);

        var list = new RenderList();
        Drawables.Gather(list);
        // Of three equal models one remains: Hidden is on a layer the camera doesn't list, and Off
        // is inactive.
        Assert.Equal(1, list.Models.Count);
        // Red shows that the view's own "foe" tones replace the "plain" ones of the model.
        Assert.Equal(new Vector4(1, 0, 0, .5f), list.Models[0].Palette[0]);
        seen.Destroy();
        Loop.Frame();
        // The same list is filled again, so Gather has to empty it first: one view and no model
        // are expected, not the sum of both pictures.
        Drawables.Gather(list);
        Assert.Equal((1, 0), (list.Views.Count, list.Models.Count));
    }

    [Fact]
    public void What_a_hand_holds_follows_it()
    {
        Eye(default);
        var body = new Node("Body") { Position = new(10, 0, 0) };
        var view = new ModelView { Model = Arm() };
        body.Add(view);
        var held = new Node("Held", body) { Position = new(0, 0, 2) };
        held.Add(new SpriteView { Joint = "hand" });
        // The left matrix applies first: the turn takes the held (0, 0, 2) to (2, 0, 0), the shift
        // makes it (2, 3, 0), and the body's place gives (12, 3, 0). The height is 3, so the pose
        // replaces the joint's built-in height of 1 and isn't added to it.
        view.Joints[1] = Matrix4x4.CreateRotationY(MathF.PI / 2) * Matrix4x4.CreateTranslation(0, 3, 0);

        var list = new RenderList();
        Drawables.Gather(list);
        Assert.Equal(0, Vector3.Distance(new(12, 3, 0), list.Sprites[0].Position), 1e-4f);
    }

    [Fact]
    public void The_light_of_a_named_layer_wins_over_the_general_one()
    {
        Camera all = Eye(default, "Default"), display = Eye(default, "Display");
        // This light is added before the general one, so simply taking the last light found would
        // give the display camera 1 and not 9. The other camera must not see it at all.
        new Node("Lamp").Add(new LightSource { Kind = LightKind.Key, Colour = new(9, 0, 0), Layers = ["Display"] });
        new Node("Sun").Add(new LightSource { Kind = LightKind.Key, Colour = new(1, 1, 1) });
        var list = new RenderList();
        Drawables.Gather(list);
        Assert.Equal((1f, 9f), (all.Look.KeyColour.X, display.Look.KeyColour.X));
    }

    [Fact]
    public void A_running_scene_gathers_its_picture_without_allocating()
    {
        Eye(default);
        var node = new Node("Mech");
        node.Add(new ModelView { Model = Arm() });
        node.Add(new TrailView());
        node.Add(new ParticleView { Rate = 100, Life = .2f });
        node.Add(new EffectView { Kind = EffectKind.Explosion, Moment = .2f });
        var list = new RenderList();
        long before = 0;
        for (var i = 0; i < 60; i++)
        {
            // The first 30 frames are for warming up, while lists grow and code is compiled; only
            // the 30 after them are measured.
            if (i == 30)
                before = GC.GetAllocatedBytesForCurrentThread();
            // The node keeps moving so that the trail has something new to draw in each frame.
            node.Position += new Vector3(.1f, 0, 0);
            Loop.Frame();
            Drawables.Gather(list);
        }
        // Only this thread's allocations are counted, so tests on other threads can't disturb the
        // result.
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
