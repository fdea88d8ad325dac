/*
 * Exercises devices of the battlefield: plates laid by a DelayedActivator, camera cranes, a fixed
 * and a chase camera, and fog. Each test builds its nodes by hand, lets time pass with
 * Battlefield.Run where the device needs it, and reads the result from the nodes or from the
 * current fog settings. xUnit makes a new instance for each test, so a Battlefield is created
 * before the test body and disposed after it.
 */
using OVMod.Cam;
using OVMod.Engine;
using OVMod.Engine.Rendering;
using OVMod.Env;
using OVMod.Field;

namespace OVMod.Tests.Game.Battle.Field;

public sealed class FieldDeviceTests : IDisposable
{
    private readonly Battlefield m_field = new();

    public void Dispose() => m_field.Dispose();

    [Fact]
    public void Plates_are_laid_one_after_another_and_taken_up_again()
    {
        Node[] plates = [new("A"), new("B"), new("C")];
        var bridge = new DelayedActivator { m_targetArray = plates, m_activateInterval = 1 };
        new Node("Bridge").Add(bridge);
        Battlefield.Run(2);
        Assert.DoesNotContain(plates, plate => plate.IsActive);
        bridge.Activate();
        // The first plate does not wait for an interval: with an interval of 1 they are due at
        // about 0, 1 and 2 seconds, so after 1.5 seconds two are active and the third is not.
        Battlefield.Run(1.5f);
        Assert.Equal([true, true, false], plates.Select(plate => plate.IsActive));
        Battlefield.Run(3);
        Assert.All(plates, plate => Assert.Equal(Vector3.One, plate.Scale));
        bridge.Inactivate();
        Battlefield.Run(4);
        Assert.DoesNotContain(plates, plate => plate.IsActive);
    }

    [Fact]
    public void The_camera_comes_back_as_it_was_when_a_second_crane_takes_over_and_goes_down_with_its_unit()
    {
        var eye = new Node("Eye") { Position = new(1, 2, 3) }.Add<Camera>();
        eye.FieldOfView = 45;
        var (first, second) = (Crane(10), Crane(20));
        first.Activate();
        second.Activate();
        first.Inactivate(); // it has lost the camera to the second crane
        Battlefield.Run(0.2f);
        Assert.Equal((20f, 20f, true), (eye.Node.WorldPosition.X, eye.FieldOfView, eye.KeepsWidth));
        // The node is destroyed without Inactivate. The camera must return to what it was before
        // the first crane, not to the values of 10 which that crane had given it.
        second.Node.DestroyNow();
        Assert.Equal((new Vector3(1, 2, 3), 45f, false), (eye.Node.Position, eye.FieldOfView, eye.KeepsWidth));

        // One number is both the crane's X and its field of view, so a single value tells which
        // crane holds the camera.
        Jimmyjib Crane(float mark)
        {
            var crane = new Jimmyjib { m_srcCamera = eye, m_fov = mark };
            new Node("Crane") { Position = new(mark, 0, 0) }.Add(crane);
            return crane;
        }
    }

    [Fact]
    public void A_fixed_camera_stands_where_it_stood_after_many_shakes()
    {
        var eye = new Node("Eye") { Position = new(0, 9, -14) }.Add<Camera>();
        var camera = new OVMStaticCameraController();
        new Node("Fixed").Add(camera);
        camera.SetCamera(eye);
        camera.SetTarget(new Node("Target"));
        var farthest = 0f;
        for (var shake = 0; shake < 40; shake++)
        {
            Controller.Shake(0.2f, 0.5f, 1);
            Battlefield.Run(0.1f);
            farthest = Math.Max(farthest, Vector3.Distance(eye.Node.WorldPosition, new(0, 9, -14)));
        }
        // The lower bound proves that the camera was shaken at all; without it, a camera that
        // ignores shakes would pass the exact check below.
        Assert.InRange(farthest, 0.01f, 0.3f);
        Battlefield.Run(1);
        Assert.Equal(new Vector3(0, 9, -14), eye.Node.WorldPosition);
    }

    [Fact]
    public void The_chase_camera_goes_through_its_presets_and_zooms()
    {
        var eye = new Node("Eye").Add<Camera>();
        eye.FieldOfView = 60;
        var camera = new ThirdPerson { m_modes = [.. new[] { 5f, 7, 9 }.Select(distance => new ThirdPerson.Mode { m_distanceFromTargte = distance })] };
        new Node("Chase").Add(camera);
        camera.SetCamera(eye);
        var distances = new List<float> { camera.GetDistance() };
        // -1 steps to the next preset and wraps round: 7, 9, then 5 again. 7 lies beyond the three
        // presets and ends at the last one, 9.
        foreach (var mode in new[] { -1, -1, -1, 7 })
        {
            camera.SetMode(mode);
            distances.Add(camera.GetDistance());
        }
        Assert.Equal([5, 7, 9, 5, 9], distances);

        var views = new List<float>();
        // Each rate counts from the 60 at the start and not from the last view: 1.5 gives 30, 0.5
        // gives 90, and 1 gives 60 again.
        foreach (var rate in new[] { 1.5f, 0.5f, 1 })
        {
            camera.Zoom(rate, 0);
            views.Add(eye.FieldOfView);
        }
        Assert.Equal([30, 90, 60], views);
    }

    [Fact]
    public void Fog_that_was_kept_returns_once()
    {
        var fog = new Node("Keeper").Add<Fog>();
        fog.Set(true, FogMode.Exponential, Color.White, 0, 30, 0.2f);
        fog.Push();
        fog.Set(true, FogMode.Linear, Color.Black, 5, 40, 0.7f);
        fog.Pop();
        Assert.Equal((true, 0.2f, 0f), (FogSettings.Current!.On, FogSettings.Current.Density, FogSettings.Current.End));
        // The first Pop has used up the kept fog, so the second must leave On false. Restoring it
        // again would turn the fog on.
        fog.Set(default);
        fog.Pop();
        Assert.Equal((false, 0.2f), (FogSettings.Current.On, FogSettings.Current.Density));
    }
}
