using OVMod.Engine.Motion;
using OVMod.Entity.Ani;
using OVMod.UI;

namespace OVMod.Entity.Tile;

/// <summary>A model on a war map: it has a usual look and one for when it is in focus, and plays the sounds of its clips.</summary>
public class Structure : Component, EventReceiver.IEventTarget
{
    public ClipAnimation? m_animator;
    public Node? m_defaultObject, m_focusedObject;
    public AudioSource? m_audioSource;

    public bool IsFocused { get; private set; }

    public virtual void SetFocus(bool isFocus)
    {
        IsFocused = isFocus;
        m_defaultObject.Reveal(!isFocus);
        m_focusedObject.Reveal(isFocus);
    }

    public virtual bool OnAEGeneral(string eventTag) => false;

    public void OnAESound(AudioClip? clip)
    {
        if (Audio.Manager.IsValidInstance)
            Audio.Manager.Instance!.PlayEffect(m_audioSource, clip);
    }

    public void OnAEPlayFX(string name) { }

    public void OnAEInstance(string instanceName) { }

    public void OnAESoundFXSignal(int index) { }

    public void OnAECameraShake(float time) { }

    public void OnAEBoosterControl(float duration) { }

    public void Footstep() { }

    public void RelativeMove(float distance) { }

    protected override void OnCreate()
    {
        if (Node.GetBelow<EventReceiver>(true) is { } receiver)
            receiver.m_target = this;
        m_audioSource ??= Node.GetOrAdd<AudioSource>();
        SetFocus(false);
    }
}

/// <summary>A shield over some cells of the map.</summary>
public sealed class ProtectionField : Structure
{
    public Node? m_rangeTransform;
    public int m_scalePerGrid;
}
