/*
 * Keeps the units that a side has on the field and passes the battle's orders on to them.
 * Initialize calls the subclass's DeployCharacters, which can spawn through InstantiateCharacter;
 * that method sets a unit up, adds it to m_charEntities and hooks its death to OnDeathCharacter.
 * Orders, life totals and result actions walk this list. It may hold wrecks, because a fallen unit
 * stays in it unless its corpse is to be destroyed. At the end StandForResult drops the fallen and
 * tries to provide a unit for the victory or defeat action.
 */
using OVMod.Engine.Rendering;
using OVMod.Entity;
using OVMod.Field;
using OVMod.Instance;
using OVMod.UI;

namespace OVMod.Participant;

/// <summary>A side that fights with a player's own units.</summary>
public abstract class UnitParticipant : Participant
{
    private const float InvincibleSeconds = 3;

    protected readonly List<Entity.Character> m_charEntities = [];

    /// <summary>Where the last unit died. It is revived there.</summary>
    protected Vector3 m_deathPostion;

    /// <summary>
    /// Identity until the first death, since a default quaternion is all zeros and describes no
    /// rotation.
    /// </summary>
    protected Quaternion m_deathQuaternion = Quaternion.Identity;

    /// <summary>The side's rule for choosing targets. Units that join later also get it.</summary>
    private OVTactics.Type m_tactics = OVTactics.Type.NONE;

    private TargetIndicator? m_curTargetIndicator;

    public IReadOnlyList<Entity.Character> Units => m_charEntities;

    public override bool IsValid => m_charEntities.Exists(static unit => unit.Alive() && unit.IsAttackable());

    public abstract bool DeployCharacters();

    public abstract bool RevivalCharacters();

    public override void Initialize(Scene.Play playScene, List<Data.Buff> envBuffList, Player? player, System.Action? deathCallback)
    {
        base.Initialize(playScene, envBuffList, player, deathCallback);
        // The base call must come first: spawning reads the player and the scene that it receives.
        // The totals come last, because they sum the units just deployed.
        IsAvailable = DeployCharacters();
        MaxTotalHp = CurTotalHp = UpdateTotalHp();
        if (IsAvailable)
            Bus.Send(Message.OV_MESSAGE_UPDATE_CHARACTER_INSTANCE);
    }

    public override uint UpdateTotalHp() => base.UpdateTotalHp() + Sum(m_charEntities, static unit => unit.MaxLife);

    public override uint UpdateCurrentHp() => base.UpdateCurrentHp() + Sum(m_charEntities, static unit => unit.Life);

    public override void Revival()
    {
        base.Revival();
        if (RevivalCharacters())
            Bus.Send(Message.OV_MESSAGE_UPDATE_CHARACTER_INSTANCE);
    }

    public override void WakeUpAll() => m_charEntities.ForEach(AskForDestination);

    /// <summary>Also ends what the player holds down, because the disabled HUD does not report that he lets go of the controls.</summary>
    public override void SleepAll()
    {
        foreach (var unit in m_charEntities)
        {
            // Units steered by the AI or over the network hold no local input to let go of.
            if (!unit.Alive() || !unit.IsLive() || unit.IsAIMode || unit.IsNetContoroll)
                continue;
            unit.Move(Vector3.Zero);
            unit.ActiveWeapon(false);
            unit.CancelCharacteristic();
        }
    }

    public override void PrepareToFirstPhase(Phase? phase, System.Action? endCallback)
    {
        if (phase is not null)
            m_charEntities.ForEach(phase.SetInfoToActor);
        base.PrepareToFirstPhase(phase, endCallback);
    }

    public override void OnPreparePhase(Phase phase)
    {
        // Phase 0 is passed over here; the first phase hands out its info in PrepareToFirstPhase.
        if (phase.m_phaseId > 0)
            m_charEntities.ForEach(phase.SetInfoToActor);
        base.OnPreparePhase(phase);
    }

    public override void StandForResult()
    {
        ReleaseTargetIndicator();
        // Fallen units go first, so that the count below tells whether anyone is left to show in
        // the result action.
        m_charEntities.RemoveAll(static unit => !unit.Alive() || !unit.IsLive());
        if (m_charEntities.Count > 0 || GetCharacter(0) is not { } member)
            return;
        member.GetEntity()?.Node.SetActive(false); // its wreck may still be there
        // With no survivor, member 0 gets a new unit where the last one fell, which also puts it
        // in m_charEntities for PlayVictoryAction or PlayDefeatAction.
        if (InstantiateCharacter(member, m_deathPostion, m_deathQuaternion) is not { } unit)
            return;
        unit.m_autoAppearence = false;
        unit.Life = unit.MaxLife;
    }

    public override void PlayVictoryAction(Camera? mainCamera)
    {
        var isFirst = true;
        foreach (var unit in m_charEntities)
        {
            if (!unit.Alive() || !unit.IsLive())
                continue;
            unit.PlayVictoryAction(mainCamera, isFirst);
            // Cleared only once a unit has acted: with a wreck at index 0 and live units at 1 and
            // 2, unit 1 gets true.
            isFirst = false;
        }
    }

    public override void PlayDefeatAction(Camera? mainCamera)
    {
        for (var i = 0; i < m_charEntities.Count; i++)
            if (m_charEntities[i].Alive())
                m_charEntities[i].PlayDefeatAction(mainCamera, i == 0);
    }

    public override void SetCharacterPosition(Node[] positions)
    {
        // Pairs by list order, not by the original slot: once the first of three units is removed,
        // the second takes positions[0]. Units beyond the last position stay where they are.
        for (var i = 0; i < m_charEntities.Count && i < positions.Length; i++)
            Place(m_charEntities[i], positions[i]);
    }

    public override void InactiveAllInstances()
    {
        base.InactiveAllInstances();
        foreach (var unit in m_charEntities)
            if (unit.Alive())
                unit.Node.SetActive(false);
    }

    /// <summary>
    /// New units are appended, so this is the earliest spawned one still listed, possibly a wreck.
    /// OnUpdateTarget accepts targets from this unit alone.
    /// </summary>
    public override Entity.Character? GetActivatedCharacterEntity() => m_charEntities.Count > 0 ? m_charEntities[0] : null;

    public override void SetControlType(ControlType type)
    {
        base.SetControlType(type);
        foreach (var unit in m_charEntities)
            unit.SetControlType(type);
    }

    public override void SetTactics(OVTactics.Type type)
    {
        m_tactics = type;
        foreach (var unit in m_charEntities)
            unit.SetTactics(type);
    }

    public override void AddBuff(Data.Buff buff)
    {
        base.AddBuff(buff);
        foreach (var unit in m_charEntities)
            unit.AddBuff(buff);
    }

    protected Entity.Character? InstantiateCharacter(Instance.Character character, Vector3 position, Quaternion rotation)
    {
        // A missing player counts as an opponent, because the pattern fails on null.
        var unit = Player is { IsLocal: true }
            ? Entity.Character.InstantiateCharacter(character, position, rotation, null)
            : Entity.Character.InstantiateCharacterForOpponent(character, position, rotation, null);
        if (unit is null)
            return null;
        unit.SetControlType(m_controlType);
        unit.m_tactics = m_tactics;
        unit.SetPosition(position);
        unit.SetRotation(rotation);
        unit.OnDeathCallback += OnDeathCharacter;
        unit.StatController?.UpdateRegenerator(); // else only a buff would start the unit's own recovery
        Enlist(unit.Node);
        m_charEntities.Add(unit);
        if (m_usingFloatingStatusBar)
            AttachFloatingStatusBar(unit, isGauss: false);
        return unit;
    }

    protected void RemoveCharacter(Entity.Character? unit)
    {
        if (unit is not null)
            m_charEntities.Remove(unit);
    }

    protected virtual void OnDeathCharacter(Actor actor)
    {
        (m_deathPostion, m_deathQuaternion) = (actor.GetPosition(), actor.GetRotation());
        DeadCount++;
        if (actor.m_isDestroyCorpse)
            RemoveCharacter(actor as Entity.Character);
        // Last, because the callback may decide the battle: for the local player it leads to
        // Play.Lose unless a mode overrides that step. By then the place of death and DeadCount
        // are up to date.
        m_deathCallback?.Invoke();
    }

    /// <summary>
    /// Prepares the unit that fights alone for its side. It is invincible at first. If it is the local player's, hits shake
    /// the camera and the radar is centred on it.
    /// </summary>
    protected void Follow(Entity.Character unit, bool marksTarget)
    {
        unit.SetInvincible(true, InvincibleSeconds);
        if (!m_isLocalPlayer)
            return;
        // Adds to the callback instead of replacing it, so following the same unit twice would run
        // OnUpdateTarget twice per change.
        if (marksTarget)
            unit.OnUpdateTargetCallback += OnUpdateTarget;
        unit.OnStruckCallback = OnImpactByCharacter;
        unit.OnCameraEffectCallback = OnCameraEffect;
        RadarDialog.Center = unit.Node;
    }

    protected void ReleaseTargetIndicator()
    {
        // Without a live mark or a driver nothing is released, but the field is still cleared, so
        // a second call does nothing.
        if (m_curTargetIndicator.Alive() && TargetIndicatorDriver.IsValidInstance)
            TargetIndicatorDriver.Instance!.Release(m_curTargetIndicator);
        m_curTargetIndicator = null;
    }

    /// <summary>Sets a new unit's destination. The gate may have opened since the last unit got its own.</summary>
    protected void AskForDestination(Actor unit) => m_playScene.OrNull()?.PhaseController.OrNull()?.GetCurrentPhase()?.Lead(unit);

    protected static IEnumerator<Wait> TellRevival()
    {
        yield return Wait.Seconds(0.5f);
        Bus.Send(Message.OV_MESSAGE_UPDATE_CHARACTER_INSTANCE);
    }

    /// <summary>Moves the mark to the new target. A unit that is leaving or has fallen still looks for targets, but has no mark any more.</summary>
    private void OnUpdateTarget(Actor actor, Actor? target)
    {
        if (actor != GetActivatedCharacterEntity())
            return;
        ReleaseTargetIndicator();
        // A missing scene passes this test, for null does not match the pattern; only a scene
        // whose battle has ended forbids a mark. Since the old mark is released above, a failed
        // test leaves none.
        if (target.Alive() && target.IsLive() && actor.IsLive() && TargetIndicatorDriver.IsValidInstance && m_playScene.OrNull() is not { HasEnded: true })
            m_curTargetIndicator = TargetIndicatorDriver.Instance!.Activate(actor, target);
    }

    private static void OnImpactByCharacter(Actor actor) => Cam.Controller.Shake(0.2f, 0.15f, 1);

    private static void OnCameraEffect(Actor actor, float time) => Cam.Controller.Shake(time, 0.1f, 1);

    protected static void Place(Actor unit, Node spot)
    {
        unit.SetPosition(spot.WorldPosition);
        unit.SetRotation(spot.WorldRotation);
    }
}
