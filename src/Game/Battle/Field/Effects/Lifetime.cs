using OVMod.Entity;

/// <summary>Does one thing so many seconds after its object was activated.</summary>
public abstract class OVDelayedAction : Component
{
    public float m_time = 5;

    protected override void OnEnable() => Run(Action(m_time));

    public IEnumerator<Wait> Action(float delayTime)
    {
        yield return Wait.Seconds(delayTime);
        OnAction();
    }

    protected abstract void OnAction();
}

/// <summary>Destroys its object or returns it to the pool.</summary>
public sealed class OVSelfDestroyer : OVDelayedAction
{
    public bool m_usedPoolSystem;

    protected override void OnAction()
    {
        if (m_usedPoolSystem)
            OVPoolManager.Destroy(Node);
        else
            Node.Destroy();
    }
}

/// <summary>Detaches its object from its parent.</summary>
public sealed class OVDetacher : OVDelayedAction
{
    protected override void OnAction() => Node.SetParent(null, keepWorld: true);
}

/// <summary>Marks an object that is only needed while a scene is edited. It is destroyed when the scene runs.</summary>
public sealed class OVDummy : Component
{
    protected override void OnCreate() => Node.Destroy();
}

/// <summary>Plays the sounds that clips ask for by event.</summary>
public sealed class OVAnimationEventHandler : Component
{
    public void PlaySound(object? sound)
    {
        if (sound is AudioClip clip && OVMod.Audio.Manager.IsValidInstance)
            OVMod.Audio.Manager.Instance!.PlayEffect(clip, Node.WorldPosition);
    }
}

/// <summary>Lists the names of the bones to which a part of a model belongs.</summary>
public sealed class OVSkinnedMeshRendererElement : Component
{
    public string m_bones = "";

    public void AddBone(string name) => m_bones += name + "|";
}

/// <summary>Marks a place in a scene.</summary>
public sealed class OVPointHelper : Component;

/// <summary>A target for tests that can always be attacked.</summary>
public sealed class OVTestEntity : Entity
{
    public override bool IsAttackable() => true;
}
