using OVMod.Entity;

namespace OVMod.Scene;

/// <summary>A stage of the campaign that one boss's death decides; everybody sees everybody.</summary>
public sealed class PvB : Adventure
{
    protected override bool InitializeLevel() => GlobalVisibility = base.InitializeLevel();

    public void OnBossDie(Actor boss)
    {
        if (IsPlaying)
            Bus.Send(Message.LEVEL_CLEAR);
    }
}
