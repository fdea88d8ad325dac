/*
 * Presents another player in four dialogs: the team with the friend actions, the list of units, a
 * single unit, and a floating card. RequestPlayerInfo asks the server, and a good answer goes
 * through OnReceivedPlayerInfo to UpdateStatus, which places the team in the display group, fills
 * the panels and refreshes the friend lists that decide the buttons. OVHQOtherDefaultDialog opens
 * the list, and a choice there opens the dialog for that unit. The two dialogs that place units in
 * the display group keep references to them and destroy them on closing or destruction.
 */
using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.Network;
using OVMod.Social;
using OVMod.UI;

namespace OVMod;

/// <summary>Another player at home: the team on display, and what one can do for a neighbour.</summary>
public partial class OVHQOtherDefaultDialog : Dialog
{
    private PlayerInfo? m_playerInfo;
    private CharInstanceInfoPanel[] m_characterInfoPanel = [];
    private Button? m_buttonSendEnergy, m_buttonRequestFriend;
    private Node? m_guideObject;
    private string m_pid = "";
    private Player? m_player;
    /// <summary>
    /// One entry for each team slot. The length comes from MAX_TEAM_MEMBER in OnCreate and stays 0
    /// if the configuration is not registered; then no units are placed and UpdateStatus fills no
    /// unit panels.
    /// </summary>
    private Entity.Character?[] m_characterInstances = [];

    public void SetPlayer(string pid) => m_pid = pid;

    public void RequestPlayerInfo(string pid)
    {
        SetPlayer(pid);
        HttpNetworkManager.Instance?.ReqViewPlayerInfo(pid, result =>
        {
            // If player A and then player B are requested, m_pid is B when A's answer arrives, so
            // that answer is dropped and cannot replace B.
            if (!this.Alive() || pid != m_pid)
                return;
            // An answer of another type, or one from which no player can be built, counts as a
            // failure too.
            if (result.isSuccess && result is HttpRecvData.SViewPlayerRecv answer && PlayerManager.BuildSpecifiedPlayer(answer.PlayerInfo) is { } player)
                OnReceivedPlayerInfo(player);
            else
                OnFailedPlayerInfo(0);
        });
    }

    public void OnReceivedPlayerInfo(Player player)
    {
        m_player = player;
        UpdateStatus();
    }

    public bool OnFailedPlayerInfo(int errorCode) => false;

    public void OnCompletedSendPoints(string friendId)
    {
        Disable(m_buttonSendEnergy);
        DialogManager.Message("SENT_FRIENDSHIP_POINT_TO");
    }

    public void OnCompletedAddRequest(string pid)
    {
        EndFriendRequest();
        DialogManager.MessageIndirect(Utils.Format(Data.TextTable.Localization("SENT_FRIEND_REQUEST_TO"), m_player?.Name));
    }

    public bool OnFailedAddRequest(int errorCode)
    {
        EndFriendRequest();
        DialogManager.Message("OV_FRIEND_REQUEST_FAIL");
        return true;
    }

    public void OnSelectedViewCharacters() => DialogManager.Open<OVHQCharacterListDialog>("HQ_CHARACTER_LIST_DIALOG")?.SetPlayer(m_player);

    public void OnSelectedSendEnergy()
    {
        // A gift needs the friend's own entry in the FRIEND list, so nothing is sent to a player
        // who is not in it.
        if (m_player is { } player && FriendSystem.Instance is { } friends && friends[EFRIEND_TYPE.FRIEND].Find(player.Id) is { } friend)
            friends.GiftToFriends([friend], _ => IfOpen(() => OnCompletedSendPoints(player.Id)));
    }

    public void OnSelectedRequestFriend()
    {
        // No request goes out when the page shows the local player.
        if (m_player is { } player && player.Id != PlayerManager.LocalPlayer?.Id)
            FriendSystem.Instance?.AcceptFriend(player.Id, () => IfOpen(() => OnCompletedAddRequest(player.Id)));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (Configure.IsRegistered)
            m_characterInstances = new Entity.Character?[Configure.Instance.GetInteger("MAX_TEAM_MEMBER", 0)];
        // Empty until somebody has been received.
        foreach (var panel in m_characterInfoPanel)
            panel.OrNull()?.SetCharacter(null, null);
    }

    protected override void OnClosed()
    {
        // RemoveUnits empties the slots, so OnDestroy can call it again after closing without
        // destroying a unit twice.
        RemoveUnits();
        base.OnClosed();
    }

    protected override void OnDestroy()
    {
        RemoveUnits();
        base.OnDestroy();
    }

    private void UpdateStatus()
    {
        UpdateOtherPlayerCharacters();
        m_playerInfo.OrNull()?.SetPlayer(m_player);
        // UpdateFriendship reads both lists, so the second refresh starts in the callback of the
        // first and the buttons are set only after both. The unit panels need neither list and are
        // filled without waiting.
        FriendSystem.Instance?.UpdateFriends(EFRIEND_TYPE.FRIEND, _ =>
            FriendSystem.Instance?.UpdateFriends(EFRIEND_TYPE.PROPOSED, _ => IfOpen(UpdateFriendship)));
        // The shorter array sets the limit: with 5 panels and 3 slots, the last 2 panels stay as
        // they are.
        for (var slot = 0; slot < m_characterInfoPanel.Length && slot < m_characterInstances.Length; slot++)
            m_characterInfoPanel[slot].OrNull()?.SetCharacter(m_player, m_player?.ActiveTeam?.GetMember(slot), slot);
        OpenPanel();
    }

    /// <summary>Friends get gifts; others may be asked once.</summary>
    private void UpdateFriendship()
    {
        if (m_player is not { } player || FriendSystem.Instance is not { } friends)
            return;
        var isFriend = friends.IsFriend(player);
        // For a friend only the gift button shows, and for a stranger only the request button with
        // its guide. For a player who is no friend but already proposed, neither shows.
        var canAsk = !isFriend && !friends.IsProposed(player) && player.Id != PlayerManager.LocalPlayer?.Id;
        m_buttonSendEnergy.OrNull()?.Node.SetActive(isFriend);
        // A friend who cannot get a gift now keeps the button visible but disabled.
        if (isFriend && !friends.IsAvailableToGift(player))
            Disable(m_buttonSendEnergy);
        m_buttonRequestFriend.OrNull()?.Node.SetActive(canAsk);
        m_guideObject.OrNull()?.SetActive(canAsk);
    }

    private void UpdateOtherPlayerCharacters()
    {
        // The old units go first. Overwriting the slots alone would leave their nodes in the view
        // with no reference left to destroy them.
        RemoveUnits();
        if (DisplayGroup.Current is not { } group)
            return;
        // Both the team size and the group's attach points limit the slots; a group without attach
        // info takes no units.
        for (var slot = 0; slot < m_characterInstances.Length && slot < (group.m_attachInfo?.Length ?? 0); slot++)
            m_characterInstances[slot] = OVUIOtherCharacterInfoDialog.Display(group, slot, m_player?.ActiveTeam?.GetMember(slot));
    }

    private void RemoveUnits()
    {
        foreach (var unit in m_characterInstances)
            unit.OrNull()?.Node.Destroy();
        Array.Clear(m_characterInstances);
    }

    /// <summary>
    /// Blocks a second request from this button, whether the first one succeeded or failed.
    /// </summary>
    private void EndFriendRequest()
    {
        Disable(m_buttonRequestFriend);
        m_guideObject.OrNull()?.SetActive(false);
    }

    /// <summary>Answers that come after the page has gone are nobody's.</summary>
    private void IfOpen(Action action)
    {
        if (this.Alive() && IsOpen)
            action();
    }

    private static void Disable(Button? button)
    {
        if (button.Alive())
            button.Enabled = false;
    }
}

/// <summary>All units of another player.</summary>
public partial class OVHQCharacterListDialog : Dialog
{
    private CharInstanceListPanel? m_listPanel;
    private Player? m_player;

    public void SetPlayer(Player? player)
    {
        m_player = player;
        m_listPanel.OrNull()?.SetPlayer(player);
    }

    /// <summary>
    /// The unit is passed right after opening because the new dialog reads it in its OnStart.
    /// </summary>
    public void OnSelectedCharacter(Character unit) =>
        DialogManager.Open<OVUIOtherCharacterInfoDialog>("HQ_OTHER_CHARACTER_INFO_DIALOG")?.SetCharacter(m_player, unit);

    protected override void OnCreate()
    {
        base.OnCreate();
        m_listPanel.OrNull()?.SetSelectHandler(OnSelectedCharacter);
    }
}

/// <summary>A unit of another player: to look at, not to touch.</summary>
public partial class OVUIOtherCharacterInfoDialog : Dialog
{
    private const float FadeSeconds = 0.5f;

    private CharInstanceInfoPanel? m_characterPanel;
    private ItemInfoPanel? m_itemInfoPanel;
    private Player? m_player;
    private Character? m_character;
    private Entity.Character? m_characterInstance;

    /// <summary>Shown with the dialog's first frame.</summary>
    public void SetCharacter(Player? player, Character? unit) => (m_player, m_character) = (player, unit);

    /// <summary>Puts a unit into a slot of the view.</summary>
    internal static Entity.Character? Display(DisplayGroup.Group group, int slot, Character? unit)
    {
        // If no figure can be made, nothing is attached and the caller's slot stays null.
        if (Entity.Character.InstantiateCharacterForShow(unit, Vector3.Zero, Quaternion.Identity, null) is not { } shown)
            return null;
        group.Attach(slot, shown.Node);
        return shown;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_characterPanel.OrNull()?.SetParent(this);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OVFadeController.FadeIn(FadeSeconds);
        m_itemInfoPanel.OrNull()?.SetTargetCharacter(m_character, null);
        if (m_character is null)
            return;
        m_characterPanel.OrNull()?.SetCharacter(m_player, m_character);
        // A figure that is still alive is kept. A single unit takes slot 0 of the group.
        if (m_characterInstance.Alive() || DisplayGroup.Current is not { } group)
            return;
        m_characterInstance = Display(group, 0, m_character);
        m_characterInstance?.PlayAnimation("Reaction");
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        m_characterInstance.OrNull()?.Node.SetActive(true);
    }

    protected override void OnDisable()
    {
        m_characterInstance.OrNull()?.Node.SetActive(false);
        base.OnDisable();
    }

    protected override void OnDestroy()
    {
        m_characterInstance.OrNull()?.Node.Destroy();
        base.OnDestroy();
    }

    protected override void OnClosed()
    {
        // The field is also cleared, so that OnEnable, OnDisable and OnDestroy find no figure
        // after closing.
        m_characterInstance.OrNull()?.Node.Destroy();
        m_characterInstance = null;
        base.OnClosed();
    }
}

/// <summary>A player's card that floats over something in the world.</summary>
public partial class OVUIProfileDialog : Dialog
{
    private PlayerInfo? m_playerInfo;
    private Vector3 m_offset = new(0, 2.5f, 0);
    private Node? m_anchor;

    public void SetPlayer(Player? player, Node anchor)
    {
        m_anchor = anchor;
        m_playerInfo.OrNull()?.SetPlayer(player);
    }

    public static Vector3 CalcPosition(Vector3 world) => FloatingManager.ToScreen(world);

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        // The offset is added in world space, before the conversion. If the anchor is gone, the
        // card is left where it is.
        if (m_anchor.Alive())
            Node.WorldPosition = CalcPosition(m_anchor.WorldPosition + m_offset);
    }
}
