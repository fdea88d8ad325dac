using OVMod.Entity;

namespace OVMod.Participant;

/// <summary>A side on which one unit of the team fights while the others wait.</summary>
public class TagmatchParticipant : TeamBaseParticipant
{
    /// <summary>The cover at a change of units only dims the fight, so that the flight out and in is seen.</summary>
    private const float FadeOutSeconds = 0.25f, FadeInSeconds = 0.5f, FadeStrength = 0.35f;

    /// <summary>When true, the camera follows the fighting unit, and the unit's target is marked.</summary>
    public bool m_registerToCameraTargetGroup = true;

    private Entity.Character? m_curCharEntity;
    private bool m_isChanging;

    /// <summary>The area that has begun since the last unit left or fell. Whoever comes in next starts there.</summary>
    private Field.Phase? m_begunPhase;

    public override Entity.Character? GetActivatedCharacterEntity() => m_curCharEntity.OrNull();

    /// <summary>The maximum life of all members together, including those that wait.</summary>
    public override uint UpdateTotalHp() => SumMembers(static member => member.StatController.MaxLife);

    public override uint UpdateCurrentHp() => SumMembers(static member => member.IsDie ? 0 : member.StatController.Life);

    private uint SumMembers(Func<Instance.Character, uint> value)
    {
        var sum = 0u;
        foreach (var member in m_characterTable)
            sum += member is null ? 0 : value(member);
        return sum;
    }

    public override bool DeployCharacters()
    {
        Withdraw();
        m_charEntities.Clear();
        if (m_spawnPosition.Length == 0)
        {
            Logger.Error("Invalid character spawn position");
            return false;
        }
        DeployActivatedCharacter(m_spawnPosition[0].WorldPosition, m_spawnPosition[0].WorldRotation)?.Appearance(true, 0);
        return true;
    }

    public override bool RevivalCharacters()
    {
        Withdraw();
        GetCharacter(0)?.RemoveAllDebuff(); // they would stay without their effects
        if (DeployActivatedCharacter(m_deathPostion, m_deathQuaternion) is { } unit)
        {
            unit.Appearance(true, 0);
            unit.Life = unit.MaxLife;
            AskForDestination(unit);
            m_team!.BattleOrder[0]!.IsDie = false;
            unit.TagIn(false);
        }
        Run(TellRevival());
        return true;
    }

    /// <summary>True until the new unit has come in.</summary>
    public bool IsChanging => m_isChanging;

    /// <summary>Exchanges the fighting unit for another member. Returns false when that is not possible now.</summary>
    public bool ChangeCharacter(int index)
    {
        if (m_isChanging || index <= 0 || m_team is null || GetCharacter(index) is not { IsDie: false, IsReadyToFight: true } next)
            return false;
        m_isChanging = true;
        m_begunPhase = null;
        (m_characterTable[0], m_characterTable[index]) = (m_characterTable[index], m_characterTable[0]);
        m_team.SwapBattleOrder(0, index);
        next.Active();
        m_team.BattleOrder[index]?.Inactive((float)GameTime.Now);

        var (place, turn, destination) = (m_deathPostion, m_deathQuaternion, (Vector3?)null);
        if (m_curCharEntity.Alive())
        {
            var left = m_curCharEntity;
            m_playScene.OrNull()?.RemoveFromCameraTargetList(left);
            RemoveCharacter(left);
            (place, turn, destination) = (left.GetPosition(), left.GetRotation(), left.IsSetDestination ? left.Destination : null);
            if (left.IsLive())
                left.TagOut(false);
            if (m_isLocalPlayer)
                OVFadeController.FadeOut(FadeOutSeconds, strength: FadeStrength);
        }
        Run(BringIn(place, turn, destination));
        return true;
    }

    private IEnumerator<Wait> BringIn(Vector3 place, Quaternion turn, Vector3? destination)
    {
        ReleaseTargetIndicator();
        yield return Wait.Seconds(FadeOutSeconds);
        if (DeployActivatedCharacter(place, turn) is { } unit)
        {
            if (destination is { } goal)
                unit.Destination = goal;
            AskForDestination(unit);
            unit.TagIn(false);
        }
        if (m_isLocalPlayer)
            OVFadeController.FadeIn(FadeInSeconds, strength: FadeStrength);
        yield return Wait.Seconds(FadeInSeconds);
        Bus.Send(Message.OV_MESSAGE_UPDATE_CHARACTER_INSTANCE);
        yield return Wait.Frame;
        m_isChanging = false;
    }

    /// <summary>Creates the next member that can fight. Returns false when none is left.</summary>
    public override bool CheckAvailableMember()
    {
        if (m_isChanging && GetCharacter(0) is { IsDie: false })
            return true;
        for (var slot = 1; slot < m_characterTable.Length; slot++)
            if (GetCharacter(slot) is { IsDie: false, IsReadyToFight: true } member && member.GetEntity()?.IsAttackable() != false)
                return ChangeCharacter(slot);
        return false;
    }

    public override void ResetSpawnPosition()
    {
        if (m_curCharEntity.Alive() && m_spawnPosition.Length > 0)
            Place(m_curCharEntity, m_spawnPosition[0]);
    }

    public float GetMaintenanceRate(int index) => GetCharacter(index)?.CalcMaintenanceProgress((float)GameTime.Now) ?? 0;

    public int GetMaintenanceSec(int index) => GetCharacter(index)?.CalcMaintenanceSeconds((float)GameTime.Now) ?? 0;

    public override void OnPreparePhase(Field.Phase phase)
    {
        base.OnPreparePhase(phase);
        m_begunPhase = phase;
    }

    protected override void OnDeathCharacter(Actor actor)
    {
        m_begunPhase = null;
        base.OnDeathCharacter(actor);
    }

    public override void OnEndPhase(Field.Phase phase) => ReleaseTargetIndicator();

    public override void OnMissionFail() => ReleaseTargetIndicator();

    private Entity.Character? DeployActivatedCharacter(Vector3 position, Quaternion rotation)
    {
        m_curCharEntity = GetCharacter(0) is { } member ? InstantiateCharacter(member, position, rotation) : null;
        if (m_curCharEntity is not { } unit)
            return null;
        unit.m_autoAppearence = false;
        if (m_registerToCameraTargetGroup)
            m_playScene.OrNull()?.AddToCameraTargetList(unit);
        Follow(unit, marksTarget: m_registerToCameraTargetGroup);
        m_begunPhase?.SetInfoToActor(unit);
        return unit;
    }

    private void Withdraw()
    {
        if (m_curCharEntity.Alive())
        {
            m_playScene.OrNull()?.RemoveFromCameraTargetList(m_curCharEntity);
            RemoveCharacter(m_curCharEntity);
            m_curCharEntity.Node.Destroy();
        }
        m_curCharEntity = null;
    }
}

/// <summary>The player's side in the first lesson.</summary>
public sealed class TutorialParticipant : TagmatchParticipant;
