using OVMod.Instance;

namespace OVMod;

/// <summary>Holds the signed-in player and the other players that battles and screens need for a while.</summary>
public sealed class PlayerManager
{
    private static PlayerManager? s_instance;

    private LocalPlayer? m_localPlayer;
    private float m_latestUpdateTime;

    /// <summary>Null before the first player-information answer.</summary>
    public static LocalPlayer? LocalPlayer => s_instance?.m_localPlayer;

    // The opponents in the arena, and how many searches for them the server has counted.
    public static uint PvPTeamMatchingCount { get; set; }

    public static PvPRemotePlayer? PvPTeamOpponentPlayer { get; set; }

    public static uint PvPTagMatchingCount { get; set; }

    public static PvPRemotePlayer? PvPTagOpponentPlayer { get; set; }

    /// <summary>The player whose headquarters are being visited.</summary>
    public static SpecifiedPlayer? SpecifiedPlayer { get; set; }

    public static CSurInfo? SurvivalInfo { get; set; }

    /// <summary>Creates a new local player from a record. Without a record the present player stays.</summary>
    public static void Initialize(SPlayerInfo? Info)
    {
        s_instance ??= new PlayerManager();
        if (Info is null)
            return;
        s_instance.m_localPlayer = new LocalPlayer();
        s_instance.m_localPlayer.Initialize(Info);
    }

    public static void Update() => s_instance?.Tick();

    /// <summary>Drops the local player. The opponents stay; a sign-out clears them.</summary>
    public static void Clear() => s_instance = null;

    public static SpecifiedPlayer? BuildSpecifiedPlayer(SPlayerInfo? Info)
    {
        if (Info is null)
            return null;
        SpecifiedPlayer = new SpecifiedPlayer();
        SpecifiedPlayer.Initialize(Info);
        return SpecifiedPlayer;
    }

    public static void BuildPvPTeamRemotePlayer(EPVP_TYPE Type, uint MatchingCount, SPlayerInfo? Player, CPvPInfo? Info, bool isDebuff)
    {
        if (Info is null || Player is null || Type is not (EPVP_TYPE.TEAMPLAY or EPVP_TYPE.TAGMATCH))
            return;
        var opponent = new PvPRemotePlayer();
        if (Type == EPVP_TYPE.TEAMPLAY)
            (PvPTeamMatchingCount, PvPTeamOpponentPlayer) = (MatchingCount, opponent);
        else
            (PvPTagMatchingCount, PvPTagOpponentPlayer) = (MatchingCount, opponent);
        opponent.Initialize(Player, Info, isDebuff);
    }

    public static void ClearPvPTeamInfo() => (PvPTeamMatchingCount, PvPTeamOpponentPlayer) = (0, null);

    public static void ClearPvPTagInfo() => (PvPTagMatchingCount, PvPTagOpponentPlayer) = (0, null);

    private void Tick()
    {
        var now = (float)GameTime.Now;
        m_localPlayer?.Update(m_latestUpdateTime == 0 ? 0 : now - m_latestUpdateTime);
        m_latestUpdateTime = now;
    }
}
