/*
 * Brings a whole team onto the field at once and lets the camera follow all its units.
 * DeployCharacters and RevivalCharacters both spawn through BringIn, which pairs the member table
 * with the start positions, so both arrays must be filled first. The inherited list of units then
 * feeds the hit point totals.
 */
using OVMod.Entity;
using OVMod.Entity.Addon;

namespace OVMod.Participant;

/// <summary>A side on which the whole team fights at once.</summary>
public class TeamplayParticipant : TeamBaseParticipant
{
    public override Entity.Character? FollowedUnit => null;

    public override bool DeployCharacters()
    {
        foreach (var unit in BringIn())
        {
            AttachFloatingStatusBar(unit, isGauss: false);
            if (m_isLocalPlayer)
                unit.Node.Get<StatusBarActivator>()!.m_barOffset = Vector3.Zero;
        }
        // Comes after BringIn, because the total sums the units that it has added.
        MaxTotalHp = UpdateTotalHp();
        return true;
    }

    public override bool RevivalCharacters()
    {
        BringIn();
        return true;
    }

    private List<Entity.Character> BringIn()
    {
        var units = new List<Entity.Character>();
        // The shorter array sets the limit: five members and three positions give three units.
        for (var i = 0; i < m_characterTable.Length && i < m_spawnPosition.Length; i++)
        {
            if (m_characterTable[i] is not { } member
                || InstantiateCharacter(member, m_spawnPosition[i].WorldPosition, m_spawnPosition[i].WorldRotation) is not { } unit)
                continue;
            m_playScene.OrNull()?.AddToCameraTargetList(unit);
            units.Add(unit);
        }
        return units;
    }

    public override Actor? AddSupportUnit(string group, string npcId, int specifySpawnIndex = -1)
    {
        var unit = base.AddSupportUnit(group, npcId, specifySpawnIndex);
        if (unit is not null)
            m_playScene.OrNull()?.AddToCameraTargetList(unit);
        return unit;
    }

    public override bool CheckAvailableMember() =>
        Array.Exists(m_characterTable, static member => member?.GetEntity() is { } unit && unit.IsAttackable()) || HasSupportUnits;

    protected override void OnDeathCharacter(Actor actor)
    {
        // The base runs the death callback first, so that callback still sees the old AliveCount.
        base.OnDeathCharacter(actor);
        AliveCount--;
    }

    public override void ResetSpawnPosition() => SetCharacterPosition(m_spawnPosition);

    public override void ApplyPlayerBuff(Data.Buff? buff)
    {
        if (buff is null)
            return;
        foreach (var member in m_characterTable)
            member?.AddBuff(buff, true);
        MaxTotalHp = UpdateTotalHp();
    }
}
