using OVMod.Engine.Rendering;

namespace OVMod.Entity;

// How a unit enters and leaves the battle: its entrance, the change to another unit, and the pose at the end.
public partial class Actor
{
    public float TagIn(bool onlyAnimation)
    {
        if (onlyAnimation)
            m_animationController.OrNull()?.TagIn();
        else
        {
            m_tagOut = false;
            Run(EnterField());
        }
        return 0;
    }

    private IEnumerator<Wait> EnterField()
    {
        yield return Wait.Seconds(m_animationController.OrNull()?.TagIn() ?? 0);
        WakeUp();
    }

    /// <summary>Takes the unit out of the battle and returns the seconds that its animation lasts. On its way out it sets nothing off.</summary>
    public float TagOut(bool onlyAnimation)
    {
        if (!onlyAnimation)
        {
            m_tagOut = true;
            ActionTable?.StopAction(); // a running technique starts to cool
            ApplyActionSpeed(1); // ends the freeze by a blow
            MovementMotor?.Enabled = false;
            foreach (var collider in Node.EachBelow<Collider>())
                collider.Enabled = false;
            OnTagoutCallback?.Invoke(this);
            ReleaseChasers();
        }
        m_tagOutTime = m_animationController.OrNull()?.TagOut() ?? 0;
        if (m_tagOutTime <= 0 && !onlyAnimation)
            Node.Destroy();
        return m_tagOutTime;
    }

    public override bool Appearance(bool wakeup, float delay)
    {
        if (!base.Appearance(wakeup, delay))
            return false;
        m_tagOut = false;
        if (m_animationController.Alive() && m_animationController.Appearance() is > 0 and var length)
            Run(Appear(wakeup, length + delay));
        else
            OnAppearanceCompleted(wakeup);
        return true;
    }

    private IEnumerator<Wait> Appear(bool wakeup, float seconds)
    {
        yield return Wait.Seconds(seconds);
        OnAppearanceCompleted(wakeup);
    }

    /// <summary>
    /// Called when the appearance animation is over. Enemies start to fight at once, except the stage's boss, whose entrance
    /// follows. Other units are woken up by the scene.
    /// </summary>
    public virtual void OnAppearanceCompleted(bool wakeup)
    {
        if (wakeup && Get<EnemyBooster>() is { m_type: not NpcBooster.Type.StageBoss })
            WakeUp();
    }

    public void PlayVictoryAction(Camera? mainCamera, bool useCameraAction)
    {
        RemoveAllDebuff();
        ShowWeapon(true);
        m_animationController.OrNull()?.Victory(mainCamera, useCameraAction);
    }

    public void PlayDefeatAction(Camera? mainCamera, bool useCameraAction)
    {
        RemoveAllDebuff();
        ShowWeapon(true);
        m_animationController.OrNull()?.Defeat(mainCamera, useCameraAction);
    }

    /// <summary>Switches the thrusters on for so many seconds. Below 0 they stay on; 0 switches them off.</summary>
    public virtual void ActiveBooster(float duration) { }

    public void ActiveBooster(bool on) => ActiveBooster(on ? -1 : 0);

    public virtual void ActiveDash(bool isActive) => ActiveBooster(isActive);
}
