using OVMod.Entity;

namespace OVMod.Scene;

/// <summary>The boss hunt. The player wins when the stage's boss dies.</summary>
public sealed class Boss : DailyMode
{
    protected override EDAILY_MODES Mode => EDAILY_MODES.BOSS;
    protected override string ReportEvent => "boss_clear";

    public void OnBossDie(Actor boss)
    {
        if (IsPlaying)
            Bus.Send(Message.LEVEL_CLEAR);
    }

    protected override void OnActiveSpecifiedActor(Actor actor)
    {
        actor.OnDeathCallback += OnBossDie;
        base.OnActiveSpecifiedActor(actor);
    }
}
