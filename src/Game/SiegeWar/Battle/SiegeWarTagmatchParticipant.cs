using OVMod.Data;
using OVMod.Engine.Models;
using OVMod.Entity;
using OVMod.Instance;
using OVMod.SubSystem;

namespace OVMod.Participant;

/// <summary>A side in a battle for a planet: its ship's crew, one at a time. The next comes in where the last one fell.</summary>
public sealed class SiegeWarTagmatchParticipant : UnitParticipant
{
    public Node[] m_spawnPosition = [];

    /// <summary>Where the side's ship is shown.</summary>
    public Node? m_battleShipAnchor;

    /// <summary>Repaints the side's ship; null keeps its own colours.</summary>
    public ToneSet? m_livery;
    public Color m_flameColor = new(3.6f, 1.1f, 0.35f);

    private List<Instance.Character> m_characterTable = [];
    private Instance.Ship? m_ship;
    private Entity.Character? m_curCharEntity;

    /// <summary>The number of units sent into the battle so far.</summary>
    private int m_tagIdx;

    private bool IsAnyoneWaiting => m_tagIdx < m_characterTable.Count;

    public override Entity.Character? GetActivatedCharacterEntity() => m_curCharEntity.OrNull();

    /// <summary>Returns the unit at a place in the order of the display: first the one that fights, then those that wait, then the fallen.</summary>
    public override Instance.Character? GetCharacter(int index) =>
        (uint)index < (uint)m_characterTable.Count ? m_characterTable[(Math.Max(m_tagIdx - 1, 0) + index) % m_characterTable.Count] : null;

    public override uint PrepareParticipant(Player player)
    {
        m_ship = player.SiegeWarBattleShip;
        if (m_ship is null)
            return 0;
        m_ship.IsProgressInUpgrade(); // also completes an upgrade that has finished meanwhile
        SetShip(m_ship);
        return SetCharacterTable(player, m_ship);
    }

    private uint SetCharacterTable(Player player, Instance.Ship ship)
    {
        m_characterTable = player.CharacterInventory.GetShipUnitList(ship.RefId);
        // A garrison, which has the attacker's id, fights in random order.
        if (!m_isLocalPlayer && player.Id == PlayerManager.LocalPlayer?.Id)
            ShuffleList(m_characterTable);
        m_characterTable = [.. m_characterTable.Take(SiegeRules.MaxUnits)];
        foreach (var member in m_characterTable)
        {
            member.ClearStatusInField();
            member.PrepareToAction();
        }
        return (uint)m_characterTable.Count;
    }

    private static void ShuffleList(List<Instance.Character> list)
    {
        for (var i = 0; i < list.Count; i++)
        {
            var (one, other) = (GameRandom.Range(0, list.Count), GameRandom.Range(0, list.Count));
            (list[one], list[other]) = (list[other], list[one]);
        }
    }

    public override bool DeployCharacters()
    {
        if (m_spawnPosition.Length > 0)
            return SendIn(m_spawnPosition[0].WorldPosition, m_spawnPosition[0].WorldRotation) is not null;
        Logger.Error("Invalid character spawn position");
        return false;
    }

    public override bool RevivalCharacters()
    {
        if (SendIn(m_deathPostion, m_deathQuaternion) is not { } unit)
            return false;
        unit.TagIn(false);
        Run(TellRevival());
        return true;
    }

    public override bool CheckAvailableMember() => IsAnyoneWaiting || DeadCount < m_tagIdx;

    public override void ResetSpawnPosition()
    {
        if (m_curCharEntity.Alive() && m_spawnPosition.Length > 0)
            Place(m_curCharEntity, m_spawnPosition[0]);
    }

    public override uint UpdateTotalHp() => SumCrew(static member => member.StatController.MaxLife);

    public override uint UpdateCurrentHp() => SumCrew(static member => member.IsDie ? 0 : member.StatController.Life);

    protected override void OnDeathCharacter(Actor actor)
    {
        base.OnDeathCharacter(actor);
        if (IsAnyoneWaiting)
            RevivalCharacters();
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        GetCharacter(0)?.Update(GameTime.Delta);
    }

    /// <summary>Restores the crew's state; the scene restores only members of a team.</summary>
    protected override void OnDestroy()
    {
        m_characterTable.ForEach(static member => member.ClearStatusInField());
        base.OnDestroy();
    }

    private Entity.Character? SendIn(Vector3 position, Quaternion rotation)
    {
        if (!IsAnyoneWaiting)
            return null;
        if (m_curCharEntity is { } fallen)
        {
            m_playScene.OrNull()?.RemoveFromCameraTargetList(fallen);
            RemoveCharacter(fallen);
            fallen.OrNull()?.Node.Destroy();
        }
        m_curCharEntity = InstantiateCharacter(m_characterTable[m_tagIdx++], position, rotation);
        if (m_curCharEntity is not { } unit)
            return null;
        unit.m_autoAppearence = false;
        m_playScene.OrNull()?.AddToCameraTargetList(unit);
        Follow(unit, marksTarget: false);
        if (m_ship is not null && BuffTable.Instance.Find(ShipUpgradeExTable.Instance.Find(m_ship.RefId, m_ship.Upgrade)?.Buff) is { } drill)
            unit.AddBuff(drill);
        unit.Life = unit.MaxLife;
        unit.Appearance(true, 0);
        return unit;
    }

    /// <summary>Shows the side's ship, which takes no part in the fight.</summary>
    private void SetShip(Instance.Ship ship)
    {
        if (!m_battleShipAnchor.Alive() || ShipTable.Instantiate(ship.Reference) is not { } model)
            return;
        model.Attach(m_battleShipAnchor);
        if (m_livery is not null)
            model.Get<Entity.Ship>()?.Repaint(m_livery, m_flameColor);
        model.Get<Actor>()?.Destroy();
    }

    private uint SumCrew(Func<Instance.Character, uint> value)
    {
        var sum = 0u;
        foreach (var member in m_characterTable)
            sum += value(member);
        return sum;
    }
}
