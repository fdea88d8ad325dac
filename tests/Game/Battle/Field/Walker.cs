/*
 * Turns a wanted direction into held W, A, S and D keys, and steps aside when the unit gets
 * nowhere.
 */
using OVMod.Engine.Ui;
using OVMod.Entity;

namespace OVMod.Tests.Game.Battle.Field;

/// <summary>Walks with the keys, and round what stops the unit.</summary>
public sealed class Walker
{
    private static readonly Key[] s_keys = [Key.W, Key.D, Key.S, Key.A];

    private Vector3 m_place;
    private int m_walked, m_sidestep;

    public void Go(Actor unit, Vector3 way)
    {
        // Counts the calls for which the unit has stayed within 1 of m_place.
        m_walked = way == Vector3.Zero || Vector3.Distance(m_place, unit.GetPosition()) > 1 ? 0 : m_walked + 1;
        if (m_walked == 0)
            m_place = unit.GetPosition();
        else if (m_walked % 25 == 0)
            m_sidestep = 12 + m_walked / 4;
        // While the unit stays stuck, it goes sideways for 18 calls after the 25th, and for 24 to
        // the other side after the 50th.
        if (m_sidestep-- > 0)
            way = new Vector3(way.Z, 0, -way.X) * (m_walked / 25 % 2 == 0 ? 1 : -1);
        for (var i = 0; i < s_keys.Length; i++)
        {
            var (z, x) = (i % 2 == 0 ? 1 - i : 0, i % 2 == 0 ? 0 : 2 - i);
            // 0.38 is the cosine of about 68 degrees, so a diagonal way holds two keys.
            var isDown = way != Vector3.Zero && Vector3.Dot(Vector3.Normalize(way with { Y = 0 }), new Vector3(x, 0, z)) > 0.38f;
            if (isDown != Keyboard.IsDown(s_keys[i]))
                (isDown ? (Action<Key>)(static key => Keyboard.Press(key)) : Keyboard.Release)(s_keys[i]);
        }
    }
}
