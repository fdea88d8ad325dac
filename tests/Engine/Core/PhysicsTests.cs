/*
 * Tests the overlap, ray and trigger queries on a few colliders with distances worked out by hand.
 * Put places a collider, and the reset before each test removes those of others. Overlaps and rays
 * answer at once, while triggers are told of coming and going only by Loop.Frame.
 */
using OVMod.Engine;

namespace OVMod.Tests.Engine.Core;

public class PhysicsTests
{
    public PhysicsTests() => Loop.Reset();

    private static T Put<T>(Vector3 at, string layer = "Default", Action<T>? set = null) where T : Collider, new()
    {
        var node = new Node(typeof(T).Name, null, Layers.Index(layer)) { Position = at };
        // The node is off while the collider is added and set up, so it wakes with its final shape
        // and not with the default one.
        node.SetActive(false);
        var collider = node.Add<T>();
        set?.Invoke(collider);
        node.SetActive(true);
        return collider;
    }

    [Fact]
    public void A_ball_finds_the_colliders_of_its_mask_in_the_order_they_came()
    {
        Collider capsule = Put<CapsuleCollider>(new(2, 0, 0), "Enemy", c => { c.Radius = 0.5f; c.Height = 4; });
        Collider box = Put<BoxCollider>(new(0, 0, 2), "Enemy", c => { c.Size = new(1, 1, 1); c.Node.Euler = new(0, 45, 0); });
        Put<SphereCollider>(new(0, 0, 1), "Player");
        var found = new List<Collider>();
        // The capsule's side is 2 - 0.5 = 1.5 away and within reach. The box's turned edge is 2 -
        // 0.707 = 1.293 away and its top 0.9 below, together about 1.575, just too far.
        Physics.OverlapSphere(new(0, 1.4f, 0), 1.55f, Layers.Mask("Enemy"), found);
        Assert.Equal([capsule], found);
        found.Clear();
        Physics.OverlapSphere(default, 1.51f, Layers.Mask("Enemy"), found);
        Assert.Equal([capsule, box], found);
        // The move counts without a frame in between. With all layers the player's sphere now
        // takes the place of the box, so there are two again.
        box.Node.Position = new(0, 0, 9);
        found.Clear();
        Physics.OverlapSphere(default, 1.51f, Layers.All, found);
        Assert.Equal(2, found.Count);
    }

    [Fact]
    public void A_ray_strikes_the_nearest_shape_with_its_normal()
    {
        Put<BoxCollider>(new(0, 0, 10), set: c => c.Size = new(4, 4, 2));
        Put<CapsuleCollider>(new(0, 0, 5), set: c => { c.Radius = 1; c.Height = 6; });
        Put<SphereCollider>(new(0, 0, 2), set: c => c.IsTrigger = true);
        Assert.True(Physics.Raycast(default, Vector3.UnitZ, 100, Layers.All, out var hit, false));
        // The last argument leaves out triggers, so the ray passes the sphere at 2 and meets the
        // capsule at 5 - 1 = 4.
        Assert.Equal(4, hit.Distance, 3);
        Assert.True(Vector3.Distance(-Vector3.UnitZ, hit.Normal) < 0.01f);
        // At x = 1.5 the ray misses the capsule of radius 1 and meets the front of the box at 10 -
        // 1 = 9. The line below ends at 8, before it.
        Assert.True(Physics.Raycast(new(1.5f, 0, 0), Vector3.UnitZ, 100, Layers.All, out hit));
        Assert.Equal(9, hit.Distance, 3);
        Assert.False(Physics.Linecast(new(1.5f, 0, 0), new(1.5f, 0, 8), Layers.All));
        Assert.False(Physics.Raycast(new(0, 9, 0), Vector3.UnitZ, 100, Layers.All, out _));
    }

    private sealed class Gate : Component, ITriggerListener
    {
        public readonly List<string> Heard = [];
        public void TriggerEntered(Collider own, Collider other) => Heard.Add("in");
        /// <summary>
        /// Notes a stay once, however many frames it lasts. One that came before any entry would
        /// fail on the empty list.
        /// </summary>
        public void TriggerStays(Collider own, Collider other) { if (Heard[^1] != "stay") Heard.Add("stay"); }
        public void TriggerLeft(Collider own, Collider other) => Heard.Add("out");
    }

    [Fact]
    public void A_trigger_tells_of_coming_staying_and_leaving_also_by_death()
    {
        Collider gate = Put<BoxCollider>(default, set: c => { c.IsTrigger = true; c.Size = new(2); });
        var heard = gate.Node.Add<Gate>();
        Collider visitor = Put<CapsuleCollider>(new(5, 0, 0));
        Loop.Frame();
        // The gate reaches to 1, so the visitor at 1.2 touches it only with its own radius.
        visitor.Node.Position = new(1.2f, 0, 0);
        Loop.Frame();
        Loop.Frame();
        visitor.Node.Position = new(5, 0, 0);
        Loop.Frame();
        visitor.Node.Position = default;
        Loop.Frame();
        // The visitor lives until the end of the next frame and is still told as staying in it;
        // the leaving needs the second frame.
        visitor.Node.Destroy();
        Loop.Frame();
        Loop.Frame();
        Assert.Equal(["in", "stay", "out", "in", "stay", "out"], heard.Heard);
    }
}
