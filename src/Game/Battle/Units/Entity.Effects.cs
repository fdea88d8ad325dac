using OVMod.Engine.Motion;
using OVMod.Entity.Ani;

namespace OVMod.Entity;

// Clips, sounds and effects, and the events that clips send.
public abstract partial class Entity
{
    private readonly Dictionary<string, Node> m_managedFxTable = [];
    private OVInstancer[] m_instancerArray = [];

    public void PlaySound(AudioClip? clip)
    {
        if (clip is not null && Audio.Manager.IsValidInstance)
            Audio.Manager.Instance!.PlayEffect(m_audioSource, clip);
    }

    public bool SetAnimationClip(Clip clip, WrapMode wrapMode) =>
        m_animationController.OrNull()?.SetAnimationClip(clip, EntityAnimation.OVANIMATION_TOPMOST_LAYER, 1, wrapMode) ?? false;

    /// <summary>Plays a clip and returns its length in seconds. At a fade below 0 the usual fade is used.</summary>
    public float PlayAnimation(string name, float fade)
    {
        if (!m_animation.Alive() || m_animation[name] is not { } state)
            return 0;
        if (fade == 0)
            m_animation.Play(name);
        else
            m_animation.CrossFade(name, fade);
        return state.Length;
    }

    public float PlayAnimation(string name) => PlayAnimation(name, 0);

    public float PlayAnimation(Clip? clip) => clip is null ? 0 : PlayAnimation(clip.Name, 0);

    public void StopAnimation(string name) => m_animation.OrNull()?.Stop(name);

    public Node? FindMountTransform(string name) => name.Length == 0 ? null : MountHelper?.FindMountTransform(name);

    /// <summary>Attaches an object to a mount. An entity without any mounts takes the object itself.</summary>
    public void AttachTo(string mountName, Node instance)
    {
        if ((MountHelper is null ? Node : FindMountTransform(mountName)) is { } mount)
            instance.Attach(mount);
    }

    public void AttachTo(Node parent) => Node.Attach(parent);

    /// <summary>Places an effect. It can be destroyed later by its managed name, if it has one.</summary>
    public void FXGenerate(Node? effect, string managedName, bool attach)
    {
        if (!effect.Alive())
            return;
        if (attach)
            effect.Attach(Node);
        else
        {
            effect.SetParent(null);
            effect.WorldPosition = Node.WorldPosition;
            effect.WorldRotation = Node.WorldRotation;
            effect.Jump();
        }
        if (managedName.Length > 0)
            m_managedFxTable.Add(managedName, effect);
    }

    /// <summary>Creates an effect from a template of the bundle "system".</summary>
    public void FXGenerate(string templateName, bool attach)
    {
        if (AssetManager.IsValidInstance)
            FXGenerate(AssetManager.Instance!.Instantiate("system", templateName), "", attach);
    }

    public void FXGenerate(string templateName) => FXGenerate(templateName, false);

    public void FXDestroy(string managedName)
    {
        if (!m_managedFxTable.Remove(managedName, out var effect))
            return;
        if (OVPoolManager.IsValidInstance)
            OVPoolManager.Destroy(effect);
        else
            effect.OrNull()?.Destroy();
    }

    protected bool HasFx(string managedName) => m_managedFxTable.ContainsKey(managedName);

    /// <summary>Finds the effects that clips can ask for. Call it again when the equipment has changed.</summary>
    protected void CollectInstancers() => m_instancerArray = Node.EachBelow<OVInstancer>(true).ToArray();

    private void Instance(string name)
    {
        foreach (var instancer in m_instancerArray)
            if (instancer.Alive())
                instancer.Instance(name, MountHelper);
    }

    public virtual bool OnAEGeneral(string eventTag) => true;

    public virtual bool OnAETrigger(float time) => true;

    public virtual void OnAESound(AudioClip clip) => PlaySound(clip);

    public virtual void OnAECameraShake(float time) { }

    public virtual void OnAEBoosterControl(float duration) { }

    public virtual void OnAEPlayFX(string tag) => Instance(tag);

    public virtual void OnAESoundFXSignal(int index) { }

    public virtual void OnAEMove(float distance) { }

    public virtual void OnAEInstance(string instanceName) => Instance(instanceName);

    public virtual void Footstep() { }

    /// <summary>Pushes the entity. At a speed of 0 the push has the entity's own speed.</summary>
    public virtual void RelativeMove(Vector3 direction, float distance, float speed) { }

    /// <summary>
    /// Pushes the entity forwards. Clips call this with one number; above 1000 it also contains a speed: 3005 is 5 metres at
    /// a speed of 30.05.
    /// </summary>
    public virtual void RelativeMove(float distance)
    {
        var speed = 0f;
        if (distance > 1000)
            (speed, distance) = (distance / 1000 * 10, distance % 1000);
        RelativeMove(Node.Forward, distance, speed);
    }

    /// <summary>Pushes the entity forwards at its own speed. The given speed is ignored on purpose.</summary>
    public void RelativeMove(float distance, float speed) => RelativeMove(Node.Forward, distance, 0);
}
