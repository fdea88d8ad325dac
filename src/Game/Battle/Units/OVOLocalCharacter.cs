/*
 * Makes the character created last the one that Instance returns, and reports its death on the
 * message bus.
 */
using OVMod.Entity;

/// <summary>The unit that this computer's player controls.</summary>
public class OVOLocalCharacter : Character
{
    private static OVOLocalCharacter? s_instance;

    public static OVOLocalCharacter? Instance => s_instance.OrNull();

    protected override void OnCreate()
    {
        base.OnCreate();
        s_instance = this;
        m_damageLabelColor = new Color(1, 0, 0);
        m_radarIndicatorColor = new Color(0.25f, 0.82f, 1);
    }

    public override bool OnDeath()
    {
        if (!base.OnDeath())
            return false;
        // With IsTagOut set no message goes out, but the caller still gets true.
        if (!IsTagOut)
            Bus.Send(Message.LOCAL_PLAYER_CHARACTER_DIE);
        return true;
    }
}
