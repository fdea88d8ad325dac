namespace OVMod.Entity.Ani;

/// <summary>Passes the events of clips to the unit. It must be on the same object as the component that plays the clips.</summary>
public sealed class EventReceiver : Component
{
    public interface IEventTarget
    {
        bool OnAEGeneral(string eventTag);

        void OnAEPlayFX(string name);

        void OnAEInstance(string instanceName);

        void OnAESound(AudioClip clip);

        void OnAESoundFXSignal(int index);

        void OnAECameraShake(float time);

        void OnAEBoosterControl(float duration);

        void Footstep();

        void RelativeMove(float distance);
    }

    public IEventTarget? m_target;

    // Clips call these methods by name.

    public void OnRecvEvent(string tag) => m_target?.OnAEGeneral(tag);

    public void PlayEffect(string name) => m_target?.OnAEPlayFX(name);

    public void Instance(string name) => m_target?.OnAEInstance(name);

    public void Move(float distance) => m_target?.RelativeMove(distance);

    public void Footstep() => m_target?.Footstep();

    public void PlaySound(object? sound)
    {
        if (sound is AudioClip clip)
            m_target?.OnAESound(clip);
    }

    public void CameraShake(float time) => m_target?.OnAECameraShake(time);

    public void BoosterControl(float time) => m_target?.OnAEBoosterControl(time);

    public void AEventSoundFXSignal(int index) => m_target?.OnAESoundFXSignal(index);
}
