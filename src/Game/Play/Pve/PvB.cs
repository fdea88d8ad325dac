using OVMod.Entity;

namespace OVMod.Scene;

/// <summary>A battle of the campaign that is won when the stage's boss dies. Units see enemies at any distance.</summary>
public sealed class PvB : Adventure
{
    public void OnBossDie(Actor boss)
    {
        if (IsPlaying)
            Bus.Send(Message.LEVEL_CLEAR);
    }

    protected override bool InitializeLevel() => GlobalVisibility = base.InitializeLevel();

    protected override void OnActiveSpecifiedActor(Actor actor)
    {
        actor.OnDeathCallback += OnBossDie;
        base.OnActiveSpecifiedActor(actor);
    }
}
