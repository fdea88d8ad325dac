using System.Runtime.CompilerServices;
using OVMod.Engine.Models;
using OVMod.Engine.Rendering;

namespace OVMod.Entity.Ani;

/// <summary>
/// Animates a machine that is not a mech. The names of its joints decide their motion: legs walk, rotors and drums turn, and
/// a head follows the target. Clips control the properties below.
/// </summary>
[Order(Orders.ClipAnimation + 5)]
public sealed class MachineBody : Component
{
    private const float StepsAMetre = 2.2f, Swing = 24, Lift = 16, LookSpeed = 6, Lunge = 0.55f;

    private enum Part { Still, Body, Leg, Shin, Rotor, Drum, Head, Arm, Gun }

    private static readonly string[] s_partNames = Enum.GetNames<Part>();

    /// <summary>The parts of each model, which all machines of that model share.</summary>
    private static readonly ConditionalWeakTable<Model, Part[]> s_parts = [];

    /// <summary>How strongly the legs and the body react to movement, from 0 to 1.</summary>
    public float Stride { get; set; } = 1;

    /// <summary>How far the body lunges and lowers its arms, from 0 to 1. Below 0 it rears up.</summary>
    public float Strike { get; set; }

    /// <summary>How far guns, head and body are pushed back by a shot, from 0 to 1.</summary>
    public float Recoil { get; set; }

    /// <summary>How far the body swells and shakes before it explodes, from 0 to 1.</summary>
    public float Swell { get; set; }

    /// <summary>How far the machine has collapsed, from 0 to 1.</summary>
    public float Fall { get; set; }

    /// <summary>How much a flying machine sways; 0 for one that stands.</summary>
    public float Hover { get; set; }

    private Part[] m_parts = [];
    private Matrix4x4[] m_joints = [];
    private ModelView? m_view;
    private Model? m_learned;
    private Actor? m_actor;
    private Vector3 m_lastPlace;
    private Vector2 m_look;
    private float m_way, m_speed, m_time;

    protected override void OnStart()
    {
        m_actor = Node.GetAbove<Actor>();
        m_lastPlace = Node.WorldPosition;
        m_time = Node.Id * 0.37f % 10;
    }

    protected override void OnLateUpdate()
    {
        m_view ??= Get<ModelView>();
        if (m_view?.Model is not { } model)
            return;
        if (m_learned != model)
            Learn(model);
        var seconds = GameTime.Delta;
        m_time += seconds;
        var step = Vector3.Distance(Node.WorldPosition, m_lastPlace);
        m_lastPlace = Node.WorldPosition;
        m_way += step * StepsAMetre;
        if (seconds > 0)
            m_speed += (Math.Min(step / seconds, 8) * Stride - m_speed) * Math.Min(1, seconds * 8);
        Look(seconds);
        for (var i = 0; i < m_joints.Length; i++)
        {
            var joint = model.Joints[i];
            var local = Turn(m_parts[i], joint, i, out var shift);
            local.Translation = joint.Offset + shift;
            m_joints[i] = joint.Parent < 0 ? local : local * m_joints[joint.Parent];
        }
        m_joints.CopyTo(m_view.Joints);
    }

    private void Learn(Model model)
    {
        m_learned = model;
        m_joints = new Matrix4x4[model.Joints.Length];
        m_parts = s_parts.GetValue(model, static model => Array.ConvertAll(model.Joints, PartOf));
        if (Node.GetAbove<Actor>() is { ActionTable.ActionList.Count: > 0 } && !Array.Exists(m_parts, static part => part is Part.Body or Part.Gun))
            Logger.Error($"{this}: the model {model.Name} has no joint named body or gun, so its attacks show no motion");
    }

    private static Part PartOf(ModelJoint joint) =>
        (Part)Math.Max(0, Array.FindLastIndex(s_partNames, name => joint.Name.StartsWith(name, StringComparison.OrdinalIgnoreCase)));

    private void Look(float seconds)
    {
        var wanted = Vector2.Zero;
        if (m_actor.Alive() && m_actor.Target is { } target)
        {
            var way = Vector3.Transform(target.HitPosition - m_actor.HitPosition, Quaternion.Conjugate(Node.WorldRotation));
            wanted = new Vector2(MathF.Atan2(way.X, way.Z), -MathF.Atan2(way.Y, new Vector2(way.X, way.Z).Length()));
        }
        m_look += (wanted - m_look) * Math.Min(1, seconds * LookSpeed);
    }

    private Matrix4x4 Turn(Part part, ModelJoint joint, int index, out Vector3 shift)
    {
        shift = Vector3.Zero;
        switch (part)
        {
            case Part.Body:
                var sway = MathF.Sin(m_time * 2.1f);
                shift.Y = sway * (0.012f + Hover * 0.07f) - Fall * Math.Max(0.22f, joint.Offset.Y * 0.8f);
                shift += new Vector3(0, Math.Max(0, -Strike) * 0.4f + Swell * 0.15f, Strike * Lunge - Recoil * 0.2f);
                var pitch = m_speed * (Hover > 0 ? 4 : 1.2f) + Fall * 14 + (Strike < 0 ? Strike * 70 : Strike * 14) - Recoil * 16;
                var roll = Fall * 22 + sway * (0.6f + Hover * 4) + MathF.Sin(m_time * 45) * Swell * 12;
                return Matrix4x4.CreateScale(1 + Swell * 0.45f) * Euler(pitch, 0, roll);
            case Part.Leg:
                // Legs at opposite corners step together.
                var phase = m_way + (joint.Side < 0 == joint.Name.Contains("Front") ? 0 : MathF.PI);
                var pace = Math.Min(1, m_speed);
                return Euler(0, MathF.Cos(phase) * Swing * pace, (Math.Max(0, MathF.Sin(phase)) * Lift * pace + Fall * 30) * joint.Side);
            case Part.Shin:
                return Euler(0, 0, -Fall * 40 * joint.Side);
            case Part.Rotor:
                return Euler(0, m_time * 1900 * (1 - Fall) * joint.Side, 0);
            case Part.Drum:
                return Euler(m_time * (260 + 900 * Strike) * (1 - Fall), 0, 0);
            case Part.Head:
                shift.Y = -Recoil * 0.06f;
                return Euler(m_look.Y * Angles.ToDegrees * (1 - Fall) + Fall * 26, m_look.X * Angles.ToDegrees, 0);
            case Part.Arm:
                return Euler(Strike * 70 - 8 * MathF.Sin(m_time * 1.7f + index), 0, 0);
            case Part.Gun:
                shift.Z = -Recoil * 0.14f;
                return Matrix4x4.Identity;
            default:
                return Matrix4x4.Identity;
        }
    }

    private static Matrix4x4 Euler(float pitch, float yaw, float roll) => Matrix4x4.CreateFromQuaternion(Angles.FromEuler(pitch, yaw, roll));
}
