using OVMod;
using OVMod.Data;
using OVMod.Instance;
using OVMod.Network;

// The members of the room and their units.
public sealed partial class RtBManager
{
    /// <summary>One member of the room.</summary>
    public sealed class CMemberInfo(ulong userIdx, Player player)
    {
        public ulong UserIdx { get; } = userIdx;

        public Player Player { get; } = player;

        /// <summary>The id of the chosen unit; empty before the choice.</summary>
        public string UnitIdx { get; internal set; } = "";

        /// <summary>The place within the team; -1 until the room assigns one.</summary>
        public int Pos { get; internal set; } = -1;

        public int Team { get; internal set; } = -1;

        /// <summary>The unit chosen in the room.</summary>
        public OVMod.Instance.Character? Unit => Player.CharacterInventory.Find(UnitIdx);

        /// <summary>The unit that fights in the battle.</summary>
        public OVMod.Instance.Character? CharInstance { get; internal set; }

        public OVMod.Entity.Character? CharEntity
        {
            get => field.OrNull();
            internal set;
        }

        public ushort Kill { get; internal set; }

        public ushort Death { get; internal set; }

        public ushort Assist { get; internal set; }

        public bool HasLeft { get; internal set; }

        public bool IsLocal => UserIdx == NetworkUserInfo.Instance.UserIdx;
    }

    private readonly Dictionary<ulong, CMemberInfo> m_memberInfo = [];

    public event Action<CMemberInfo>? OnUpdateMemberInfo;

    /// <summary>The local player's team in the room.</summary>
    public int MyTeam { get; private set; }

    public CMemberInfo? MyInfo { get; private set; }

    public CMemberInfo? GetMemberInfo(ulong userIdx) => m_memberInfo.GetValueOrDefault(userIdx);

    /// <summary>A new list of all members, sorted by place.</summary>
    public List<CMemberInfo> GetMemberInfo() => [.. m_memberInfo.Values.OrderBy(static member => member.Pos)];

    public List<CMemberInfo> GetTeamMemberInfo(int team) => GetMemberInfo().FindAll(member => member.Team == team);

    public List<CMemberInfo> GetMyTeamMemberInfo() => MyInfo is null ? [] : GetTeamMemberInfo(MyTeam);

    public List<CMemberInfo> GetEnemyTeamMemberInfo() => GetMemberInfo().FindAll(member => member.Team >= 0 && member.Team != MyTeam);

    public void RemoveMemberInfo() => m_memberInfo.Clear();

    /// <summary>Adds or updates a member. A place or team below 0, or a missing unit, leaves the old value.</summary>
    public void UpdateMemberInfo(ulong UserIdx, string UserName, SUnitInfo? UnitInfo, List<ITEM_INFO>? ItemInfo, int Pos, int Team)
    {
        if ((GetMemberInfo(UserIdx) ?? AddMember(UserIdx)) is not { } member)
            return;
        if (!member.IsLocal && UserName.Length > 0)
            member.Player.Name = UserName;
        if (Pos >= 0)
            member.Pos = Pos;
        if (Team >= 0)
            member.Team = Team;
        if (member.IsLocal)
            (MyInfo, MyTeam) = (member, member.Team);
        if (UnitInfo is { } unit && Give(member.Player, unit, ItemInfo ?? []))
            member.UnitIdx = unit.UnitInfo.Idx;
        OnUpdateMemberInfo?.Invoke(member);
    }

    private CMemberInfo? AddMember(ulong userIdx)
    {
        Player? player = PlayerManager.LocalPlayer;
        if (userIdx != NetworkUserInfo.Instance.UserIdx)
        {
            player = new RtBRemotePlayer();
            player.Initialize(new SPlayerInfo { PlayerId = userIdx.ToString(Utils.Culture), Name = "", ItemInfo = [], UnitInfo = [] });
        }
        return player is null ? null : m_memberInfo[userIdx] = new CMemberInfo(userIdx, player);
    }

    /// <summary>Adds the unit and its items to the player if they are missing. Returns false when the game does not know the unit.</summary>
    private static bool Give(Player player, SUnitInfo info, List<ITEM_INFO> items)
    {
        if (player.CharacterInventory.Find(info.UnitInfo.Idx) is not null)
            return true;
        if (info.UnitInfo.Idx.Length == 0 || CharacterTable.Instance.Find(info.UnitInfo.UnitRefId) is null)
            return false;
        foreach (var item in items)
            if (player.Inventory.Find(item.Idx) is null && ItemTable.Instance.Find(item.ItemRefId) is not null)
                player.Inventory.Add(OVMod.Instance.Item.Create(item, player));
        var unit = OVMod.Instance.Character.Create(info);
        unit.Initialize(player);
        unit.ApplyDurability();
        return player.CharacterInventory.Add(unit);
    }

    public void UpdateScore(ulong UserIdx, ushort Kill, ushort Death, ushort Assist)
    {
        if (GetMemberInfo(UserIdx) is not { } member)
            return;
        (member.Kill, member.Death, member.Assist) = (Kill, Death, Assist);
        OnUpdateMemberInfo?.Invoke(member);
    }

    public void SetCharacter(ulong userIdx, OVMod.Entity.Character? entity, OVMod.Instance.Character instance)
    {
        if (GetMemberInfo(userIdx) is { } member)
            (member.CharEntity, member.CharInstance) = (entity, instance);
    }

    /// <summary>Tells the room which unit the player has chosen.</summary>
    public void AnsInstanceRoomData_Ready(SUnitInfo unit, List<ITEM_INFO> items) => Link.Syn_InstanceRoomData(PlayData.Pick(unit, items));

    public void RecvInstanceRoomData_Ready(ulong UserIdx, CPacketReader Reader)
    {
        if (IsInRoom && PlayData.ReadPick(Reader, out var unit, out var items))
            UpdateMemberInfo(UserIdx, "", unit, items, -1, -1);
    }
}
