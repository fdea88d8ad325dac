/*
 * Tests clips on whole objects: a door that plays a clip loaded by name, and a mech whose
 * animation follows its movement, model and weapon. The mech test is one long sequence in which
 * each stage starts from the state the last one left: standing, walking, being displaced,
 * striking, changing weapon. BuiltClips is created once for the class and shared, while Loop is
 * reset for each test.
 */
using OVMod.Engine;
using OVMod.Engine.Motion;
using OVMod.Engine.Rendering;

namespace OVMod.Tests.Engine.Motion;

public class MechAnimationTests : IClassFixture<BuiltClips>
{
    private readonly BuiltClips m_built;

    public MechAnimationTests(BuiltClips built)
    {
        m_built = built;
        Loop.Reset();
    }

    private sealed class Walker : Component
    {
        public Vector3 Speed;
        public int Steps, Strikes;

        /// <summary>
        /// Only moves the node. Nothing tells the animation a speed, so the walk has to come from
        /// the node's change of place.
        /// </summary>
        protected override void OnUpdate() => Node.Position += Speed * GameTime.Delta;

        /// <summary>
        /// Clip events call this and OnRecvEvent by name; only the tag "TRIGGER" counts as a
        /// strike.
        /// </summary>
        private void Footstep() => Steps++;
        private void OnRecvEvent(string tag) => Strikes += tag == "TRIGGER" ? 1 : 0;
    }

    [Fact]
    public void Hand_written_clips_are_found_by_name_and_a_door_closes_as_it_opened()
    {
        var door = new Node("door");
        var left = new Node("left", door) { Position = new Vector3(-.5f, 0, 2) };
        _ = new Node("right", door);
        var animation = door.Add<ClipAnimation>();
        animation.AddClip(Assets.Load<Clip>(new AssetName("", "door-open"))!);
        animation.Play("door-open");
        Loop.RunUntil(() => animation["door-open"]!.Time >= 1.1f);
        Assert.Equal(new Vector3(-1.65f, 0, 2), left.Position);
        // Speed and time are set after Play, so the clip starts at its end and runs back to 0,
        // which must return left exactly to -.5.
        animation.Play("door-open");
        (animation["door-open"]!.Speed, animation["door-open"]!.Time) = (-1, animation["door-open"]!.Length);
        Loop.RunUntil(() => animation["door-open"]!.Time <= 0);
        Assert.Equal(new Vector3(-.5f, 0, 2), left.Position);
        Assert.Null(MotionLibrary.Load(new AssetName("", "door-shut")));
    }

    [Fact]
    public void A_mech_in_a_scene_walks_as_it_moves_and_its_model_and_weapon_go_along()
    {
        var mech = new Node("mech") { Rotation = Angles.FromEuler(0, 90, 0) };
        var hand = new Node("weaponR", mech);
        var view = mech.Add<ModelView>();
        view.Model = m_built.Model("defender");
        var walker = mech.Add<Walker>();
        var animation = mech.Add<MechAnimation>();
        animation.Weapon = "M_TWO";
        int ankle = view.Model.JointIndex("ankleR"), weapon = view.Model.JointIndex("weaponR");
        // The clip of another body is added on purpose: the state must swap it for the clip of the
        // same name that belongs to the view's model and the current weapon.
        var strike = animation.AddClip(m_built.Set("infighter", "m_two")["attack_1"]!)!;
        strike.Layer = 80;
        Assert.Same(m_built.Set("defender", "m_two")["attack_1"], strike.Clip); // each body has its own clip

        Loop.Frame();
        // Runs the frames and returns how far the ankle travels along the model's own Z, so a walk
        // gives a wide range and standing nearly none. Each frame also checks that the weaponR
        // node sits on the joint of that name, if the model has one.
        float Swing(int frames)
        {
            float least = float.MaxValue, most = float.MinValue;
            for (var i = 0; i < frames; i++)
            {
                Loop.Frame();
                var ahead = view.Joints[ankle].Translation.Z;
                (least, most) = (MathF.Min(least, ahead), MathF.Max(most, ahead));
                if (weapon >= 0)
                    Assert.True(Vector3.Distance(hand.Position, view.Joints[weapon].Translation) < 1e-4f);
            }
            return most - least;
        }
        Assert.InRange(Swing(25), 0, .02f);
        Assert.Equal(0, walker.Steps);

        walker.Speed = new Vector3(1, 0, 0); // this is ahead, because the mech looks to the right
        Assert.InRange(Swing(50), .4f, 1);
        Assert.InRange(walker.Steps, 3, 6);

        walker.Speed = default;
        // Lets the walk die down first; its remaining swing would otherwise count against the next
        // check.
        Swing(25);
        mech.Position = new Vector3(500, 0, 0); // moved by code, so the mech must not walk
        Assert.InRange(Swing(10), 0, .05f);

        animation.Play("attack_1");
        Swing(40);
        Assert.Equal(1, walker.Strikes);
        Assert.False(animation.IsPlayingClip("attack_1"));
        // The existing state must get the new weapon's clip at once, with no frame in between and
        // without being added again.
        animation.Weapon = "M_DUAL";
        Assert.Same(m_built.Set("defender", "m_dual")["attack_1"], strike.Clip);
        Swing(2);
    }
}
