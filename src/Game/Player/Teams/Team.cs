using System.Text;
using OVMod.Data;
using OVMod.Stats;
using OVMod.UI;
using StatType = OVMod.Stats.Type;

namespace OVMod.Instance;

/// <summary>A team of units that fight together, with its battle order and its bonuses.</summary>
public sealed class Team : IEquals
{
    private readonly string?[] m_memberArray;
    private readonly Character?[] m_characterArray;
    private readonly Character?[] m_battleOrderArray;
    private TeamBonus?[] m_curTeamBuffArray = new TeamBonus?[(int)Data.TeamBonus.Category.MAX];
    private Player? m_player;

    public Team()
    {
        var size = Configure.Instance.GetInteger("MAX_TEAM_MEMBER", 0);
        m_memberArray = new string?[size];
        m_characterArray = new Character?[size];
        m_battleOrderArray = new Character?[size];
    }

    public Team(Team source) : this()
    {
        Index = source.Index;
        Name = source.Name;
        Member0 = source.Member0;
        Member1 = source.Member1;
        Member2 = source.Member2;
    }

    /// <summary>A team that nobody has named has a text's id as its name. Ids are longer than any name that a player may give.</summary>
    public static Team Create(in TEAM_INFO src) => new()
    {
        Index = (int)src.TeamId,
        Name = Encoding.UTF8.GetByteCount(src.szName) > Configure.MAX_NAME_LENGTH ? TextTable.Localization(src.szName) : src.szName,
        Member0 = src.UnitId_Dock1,
        Member1 = src.UnitId_Dock2,
        Member2 = src.UnitId_Dock3,
    };

    /// <summary>The team's id on the server, which is also its index in the team table.</summary>
    public int Index { get; set; }

    public string Name { get; set; } = "";

    // The ids of the members, as the server knows them.
    public string? Member0 { get; private set; }

    public string? Member1 { get; private set; }

    public string? Member2 { get; private set; }

    public Character?[] BattleOrder => m_battleOrderArray;

    public TeamBonus?[] TeamBonus => m_curTeamBuffArray;

    public TeamBonus? GradeTeamBonus => m_curTeamBuffArray[0];

    public TeamBonus? VocationTeamBonus => m_curTeamBuffArray[1];

    public TeamBonus? MixTeamBonus => m_curTeamBuffArray[2];

    public int MemberCount => m_characterArray.Count(member => member is not null);

    /// <summary>The rounded average of the members' levels; 0 for an empty team.</summary>
    public int AverageLevel => MemberCount > 0 ? (int)Math.Round(GetList().Average(static member => (double)member.Level)) : 0;

    /// <summary>Whether the player's level has unlocked this team.</summary>
    public bool IsValidSlot => m_player?.Level >= Configure.Instance.GetInteger("TEAM_UNLOCK_LEVEL_" + Index, 0);

    public bool IsValidMember => Array.Exists(m_memberArray, id => id is not (null or "" or "0"));

    /// <summary>False when a member's durability is too low to fight.</summary>
    public bool IsValidDurability => WornMember is null;

    /// <summary>The first member who is too worn to fight.</summary>
    public Character? WornMember => Array.Find(m_characterArray, static member => member?.DurabilityCharger.Percentage < 0.05f);

    /// <summary>Sets the members that the server has accepted. <see cref="UpdateReference"/> returns to them.</summary>
    public void SetDocks(string? first, string? second, string? third) => (Member0, Member1, Member2) = (first, second, third);

    public void UpdateReference(Player player)
    {
        m_player = player;
        ReadOnlySpan<string?> docks = [Member0, Member1, Member2];
        for (var slot = 0; slot < m_memberArray.Length; slot++)
        {
            var id = slot < docks.Length ? docks[slot] : null;
            var unit = player.CharacterInventory.Find(id);
            unit?.SetTeam(this, slot);
            Place(slot, id, unit);
        }
        UpdateBonus();
    }

    public void ClearReference(Player player)
    {
        foreach (var id in m_memberArray)
            player.CharacterInventory.Find(id)?.ResetTeam();
    }

    public void ClearMember(Player player)
    {
        ClearReference(player);
        Member0 = Member1 = Member2 = "";
        UpdateReference(player);
    }

    /// <summary>
    /// Puts a unit into a slot; an empty id empties the slot. If the unit is in this team already, the two slots are
    /// swapped. Returns false when nothing has changed. A unit that is in another team or exploring is refused with a
    /// message.
    /// </summary>
    public bool SetMember(int targetSlot, string? charId)
    {
        if ((uint)targetSlot >= (uint)m_memberArray.Length)
            return false;
        var item = m_characterArray[targetSlot];
        var candidate = m_player?.CharacterInventory.Find(charId);
        var oldSlot = -1;
        if (candidate is not null)
        {
            if (candidate.Team is not null && !candidate.Team.Equals(this))
            {
                DialogManager.Message("ALREADY_BELONG_TO_ANOTHER_TEAM");
                return false;
            }
            if (candidate.IsExploring)
            {
                DialogManager.Message("DISPATCHED_CHARACTER_CAN_NOT_JOIN_THE_TEAM");
                return false;
            }
            oldSlot = candidate.TeamSlot;
        }
        if (oldSlot == targetSlot)
            return false;

        if (oldSlot < 0)
        {
            item?.ResetTeam();
        }
        else
        {
            Place(oldSlot, item?.Id ?? "", item);
            item?.SetTeam(this, oldSlot);
        }
        Place(targetSlot, charId, candidate);
        candidate?.SetTeam(this, targetSlot);
        UpdateBonus();
        return true;
    }

    public Character? GetMember(int slot) => (uint)slot < (uint)m_characterArray.Length ? m_characterArray[slot] : null;

    /// <summary>The id as requests send it: 0 for an empty slot.</summary>
    public string GetMemberId(int slot) =>
        (uint)slot < (uint)m_memberArray.Length && m_memberArray[slot] is { Length: > 0 } id ? id : "0";

    public List<Character> GetList() => [.. m_characterArray.OfType<Character>()];

    public Character? Find(string id) => Array.Find(m_characterArray, member => member?.Id == id);

    public void SwapBattleOrder(int index1, int index2) =>
        (m_battleOrderArray[index1], m_battleOrderArray[index2]) = (m_battleOrderArray[index2], m_battleOrderArray[index1]);

    public bool Equals(IEquals? other) => other is Team team && team.Index == Index;

    public void Update(float elapsedTime)
    {
        foreach (var member in m_characterArray)
            member?.Update(elapsedTime);
    }

    /// <summary>Gives experience to all members. Returns true when one of them has reached a new level.</summary>
    public bool AddExp(uint expPoint, bool withEXI)
    {
        var rose = false;
        foreach (var member in m_characterArray)
        {
            if (member is null || !member.AddExp(expPoint, withEXI) || member.BeforeLevel >= member.Level)
                continue;
            rose = true;
            member.GetEntity()?.FXGenerate("COMMON_LEVELUP_1", true);
        }
        return rose;
    }

    public void AddBuff(Data.Buff? buff)
    {
        foreach (var member in m_characterArray)
            member?.AddBuff(buff, true);
    }

    public void ApplyTeamBonus()
    {
        foreach (var bonus in m_curTeamBuffArray)
            if (bonus is not null)
                AddBuff(bonus.Buff);
    }

    public void PrepareToAction()
    {
        foreach (var member in m_characterArray)
            member?.PrepareToAction();
    }

    public void ClearStatusInField()
    {
        for (var slot = 0; slot < m_characterArray.Length; slot++)
        {
            if (m_characterArray[slot] is not { } member)
                continue;
            member.ClearStatusInField();
            m_battleOrderArray[slot] = member;
        }
    }

    public float GetStatsValue(StatType type)
    {
        var sum = 0f;
        foreach (var member in m_characterArray)
            sum += member?.StatController.GetStatValue(type, ClampType.RAWFLOAT) ?? 0;
        return sum;
    }

    public Collection CollectMemberStats()
    {
        var list = new Collection();
        foreach (var member in m_characterArray)
            list.Add(member?.FinalStatList);
        return list;
    }

    public int TotalAttack => m_characterArray.Sum(member => member?.StatController.TotalAttack ?? 0);

    public int TotalArmor => m_characterArray.Sum(member => member?.StatController.PhyscalArmor ?? 0);

    /// <summary>What the team bonuses add to attack and armour.</summary>
    public int AttackIncrease => (int)(SumBonus(StatType.DIC) * TotalAttack);

    public int ArmorIncrease => (int)(SumBonus(StatType.AMI) * TotalArmor);

    /// <summary>A decimal, because the floats 0.03 + 0.02 make slightly less than 0.05.</summary>
    private decimal SumBonus(StatType type)
    {
        var sum = 0m;
        foreach (var bonus in m_curTeamBuffArray)
            sum += (decimal)(bonus?.Buff?.StatList.GetValue(type) ?? 0);
        return sum;
    }

    private void Place(int slot, string? id, Character? unit)
    {
        m_memberArray[slot] = id;
        m_characterArray[slot] = unit;
        m_battleOrderArray[slot] = unit;
    }

    /// <summary>Finds the team bonuses of the present members.</summary>
    public void UpdateBonus() => m_curTeamBuffArray = TeamBonusTable.Instance.Find(this);
}
