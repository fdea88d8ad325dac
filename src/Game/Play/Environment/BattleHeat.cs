namespace OVMod.Env;

/// <summary>Fades in the second layer of the music while many enemies are on the field.</summary>
public sealed class BattleHeat : Component
{
    private const float ManyFoes = 3;

    protected override void OnUpdate()
    {
        if (Scene.Play.Instance.OrNull()?.PhaseController.OrNull()?.GetCurrentPhase() is not { } phase)
            return;
        var awake = 0;
        foreach (var foe in phase.Enemies)
            if (foe.Alive() && foe.IsAttackable())
                awake += foe is Entity.Boss ? (int)ManyFoes : 1;
        AudioMixer.Main.Heat = awake / ManyFoes;
    }

    protected override void OnDestroy() => AudioMixer.Main.Heat = 0;
}
