namespace OVMod.Entity.Ani;

/// <summary>Plays the sounds that clips ask for by event.</summary>
public sealed class SfxPlay : Component
{
    public void PlaySound(object? sound)
    {
        if (sound is AudioClip clip && Audio.Manager.IsValidInstance)
            Audio.Manager.Instance!.PlayEffect(clip, Node.WorldPosition);
    }
}
