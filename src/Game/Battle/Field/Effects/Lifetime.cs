using OVMod.Entity;

/// <summary>Does one thing, so many seconds after it was switched on.</summary>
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

/// <summary>Ends its object.</summary>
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

/// <summary>Lets its object stand by itself.</summary>
public sealed class OVDetacher : OVDelayedAction
{
    protected override void OnAction() => Node.SetParent(null, keepWorld: true);
}

/// <summary>Helps while a scene is made, and is not there when it runs.</summary>
public sealed class OVDummy : Component
{
    protected override void OnCreate() => Node.Destroy();
}

/// <summary>Plays the sounds that a clip names.</summary>
public sealed class OVAnimationEventHandler : Component
{
    public void PlaySound(object? sound)
    {
        if (sound is AudioClip clip && OVMod.Audio.Manager.IsValidInstance)
            OVMod.Audio.Manager.Instance!.PlayEffect(clip, Node.WorldPosition);
    }
}

/// <summary>Names the bones that a part hangs on.</summary>
public sealed class OVSkinnedMeshRendererElement : Component
{
    public string m_bones = "";

    public void AddBone(string name) => m_bones += name + "|";
}

/// <summary>Marks a place.</summary>
public sealed class OVPointHelper : Component;

/// <summary>A target that cannot fall.</summary>
public sealed class OVTestEntity : Entity
{
    public override bool IsAttackable() => true;
}
