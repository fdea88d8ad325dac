/*
 * Shows the player's team in the docks of the hangar and answers the messages that lead from there
 * to other dialogs and scenes. OnCreate registers the instance and sizes the array of shown units,
 * which must happen before Initialize, since the base class fills the docks from there through
 * OnUpdateLocalPlayerCharacters. Later messages rebuild the whole team or swap a single unit, both
 * by way of Remove and Show. Looking at another player goes through a server request, whose answer
 * opens a dialog.
 */
using HttpRecvData;
using OVMod.Network;
using OVMod.Social;
using OVMod.UI;

namespace OVMod.Scene;

/// <summary>The player's home: the team stands in the hangar, and every other screen opens from here.</summary>
public sealed class Lobby : Headquarters
{
    private const string TeamView = "DEFAULT";

    private static Lobby? s_instance;

    /// <summary>Where the adventure map puts its planet.</summary>
    public Node? m_pvePlanetSlot;

    private LobbyDialog? m_defaultDialog;
    /// <summary>
    /// Indexed by dock, which is also the slot in the team. While it has length 0, the loops over
    /// it do nothing.
    /// </summary>
    private Entity.Character?[] m_characterEntities = [];

    public static Lobby? Instance => s_instance.OrNull();

    /// <summary>True until the lobby has been seen once in this session.</summary>
    public static bool s_firstHq { get; private set; } = true;

    public override string SceneName => "Lobby";

    public static void ResetStaticFlags() => s_firstHq = true;

    public void OnSelectedDock1() => OpenCharacterInfo(0);

    public void OnSelectedDock2() => OpenCharacterInfo(1);

    public void OnSelectedDock3() => OpenCharacterInfo(2);

    /// <summary>Lets the unit in a dock react to a touch.</summary>
    public void OpenCharacterInfo(int dockIndex)
    {
        // An empty team slot, a dock beyond the array and a destroyed unit are all passed over
        // silently.
        if (TeamMember(dockIndex) is not null && dockIndex < m_characterEntities.Length && m_characterEntities[dockIndex].OrNull() is { } unit)
            unit.Node.Send("TouchReaction");
    }

    public override bool OnPressedBackKey()
    {
        if (base.OnPressedBackKey())
            return true;
        AskToQuit(App.Quit);
        return false;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        s_instance = this;
        // Sized once from the configuration. If none is registered, the array stays empty and no
        // unit is shown.
        if (Configure.IsRegistered)
            m_characterEntities = new Entity.Character?[Configure.Instance.GetInteger("MAX_TEAM_MEMBER", 0)];
    }

    /// <summary>
    /// When the base class reports failure, the lobby can't run, so it loads scene 0 and passes the
    /// failure on.
    /// </summary>
    protected override bool Initialize()
    {
        if (base.Initialize())
            return true;
        Scenes.Load(0);
        return false;
    }

    protected override void InitMessengerListener()
    {
        base.InitMessengerListener();
        Bus.Listen(Message.RESERVED_DIALOG, OnReservedDialog);
        Bus.Listen(Message.OV_MESSAGE_DAILY_ACHIEVEMENTS_RESET, OnResetDailyAchievements);
        Bus.Listen(Message.PREVIEW_SKIL, OnPreviewSkill);
        Bus.Listen<string>(Message.VIEW_SPECIFY_PLAYER, OnViewSpecifiPlayer);
    }

    protected override void ReleaseMessengerListener()
    {
        Bus.Unlisten(Message.RESERVED_DIALOG, OnReservedDialog);
        Bus.Unlisten(Message.OV_MESSAGE_DAILY_ACHIEVEMENTS_RESET, OnResetDailyAchievements);
        Bus.Unlisten(Message.PREVIEW_SKIL, OnPreviewSkill);
        Bus.Unlisten(Message.VIEW_SPECIFY_PLAYER, OnViewSpecifiPlayer);
        base.ReleaseMessengerListener();
    }

    protected override void OnCompletedInstantiateDefaultDialogs()
    {
        m_defaultDialog = Loop.FindFirst<LobbyDialog>();
        // Cleared only at this point, so whatever runs earlier during the first visit still reads
        // true.
        s_firstHq = false;
    }

    protected override void OnUpdateLocalPlayerCharacters()
    {
        // The old units go before the display group is looked up, so none from a former team
        // remains even if there is no group.
        for (var i = 0; i < m_characterEntities.Length; i++)
            Remove(i);
        if (FindDisplayGroup(TeamView) is not { m_attachInfo: { } slots } group)
            return;
        // The shorter array sets the limit: with 5 entries and 3 attach points, slots 0 to 2 are
        // filled and no unit is created for 3 and 4.
        for (var i = 0; i < m_characterEntities.Length && i < slots.Length; i++)
            if (TeamMember(i) is { } member)
                Show(group, i, member);
    }

    /// <summary>
    /// Replaces just the unit whose member has this id; the others stay as they are, unlike in
    /// OnUpdateLocalPlayerCharacters.
    /// </summary>
    protected override void OnUpdateCharacterSkin(string character)
    {
        if (FindDisplayGroup(TeamView) is not { m_attachInfo: { } slots } group)
            return;
        for (var i = 0; i < m_characterEntities.Length && i < slots.Length; i++)
        {
            if (TeamMember(i) is not { } member || member.Id != character)
                continue;
            // Without a living unit in the slot there is nothing to replace, and the search ends
            // here.
            if (!m_characterEntities[i].Alive())
                return;
            Remove(i);
            Show(group, i, member);
            Log.Info("Change skin - " + character);
            return;
        }
    }

    protected override void OnDestroy()
    {
        // If another lobby has registered itself in the meantime, its reference must outlast this
        // one.
        if (s_instance == this)
            s_instance = null;
        SubSystem.TutorialManager.Instance?.EndWithScene();
        base.OnDestroy();
    }

    private static Instance.Character? TeamMember(int slot) => PlayerManager.LocalPlayer?.ActiveTeam?.GetMember(slot);

    /// <summary>
    /// Expects an emptied slot: the entry is overwritten without destroying the unit it held, so
    /// callers run Remove first.
    /// </summary>
    private void Show(DisplayGroup.Group group, int slot, Instance.Character member)
    {
        m_characterEntities[slot] = Entity.Character.InstantiateCharacterForShow(member, Vector3.Zero, Quaternion.Identity, null);
        if (m_characterEntities[slot] is { } unit)
            group.Attach(slot, unit.Node);
    }

    private void Remove(int slot)
    {
        if (m_characterEntities[slot].Alive())
            m_characterEntities[slot]!.Node.Destroy();
        // Also done when the unit was already destroyed elsewhere, so the entry doesn't keep a
        // dead reference.
        m_characterEntities[slot] = null;
    }

    private static void OnReservedDialog() => DialogManager.Instance?.OpenReservedDialog();

    private static void OnResetDailyAchievements() => DialogManager.Message("OV_RESET_DAILY_ACHIEVEMENTS");

    private void OnPreviewSkill() => NextScene("kw_skill");

    private static void OnViewSpecifiPlayer(string pid)
    {
        if (pid == PlayerManager.LocalPlayer?.Id)
            return;
        // Both callbacks clear VisitTarget, so it doesn't keep pointing at a player after the
        // request has ended.
        ServerCall.Send<SViewPlayerRecv>((http, answer) => http.ReqViewPlayerInfo(pid, answer), answer => OnReceivedSpecifyPlayerInfo(answer.PlayerInfo),
            () => FriendSystem.Instance?.VisitTarget = null, refusalText: null);
    }

    private static void OnReceivedSpecifyPlayerInfo(SPlayerInfo? info)
    {
        if (FriendSystem.IsValidInstance)
            FriendSystem.Instance!.VisitTarget = null;
        // If no player can be built from the answer, no dialog opens.
        if (PlayerManager.BuildSpecifiedPlayer(info) is { } player)
            DialogManager.Open<SpecifyLobbyDialog>("SPECIFY_PLAYER_LOBBY_DIALOG")?.SetPlayer(player);
    }
}
