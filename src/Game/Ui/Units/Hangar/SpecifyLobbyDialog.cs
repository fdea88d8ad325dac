/*
 * Presents another player's lobby: team panels, a model for each place on the stand, and buttons
 * for friendship and gifts. SetPlayer stores the player, fills the page through UpdateStatus, and
 * then refreshes the friend lists; only after the last of them does UpdateFriendship choose the
 * buttons. The friend actions also end in UpdateFriendship, which reads the state from
 * FriendSystem again. The models hang on the display group taken in OnCreate, not on this dialog,
 * so the dialog keeps a list of them and destroys them itself.
 */
using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.Social;

namespace OVMod.UI;

/// <summary>Another player's lobby: shows the teams, and has buttons for friend requests and gifts.</summary>
public sealed class SpecifyLobbyDialog : Dialog
{
    private PlayerInfo? m_playerInfo;
    private TeamSelectionPanel? m_teamSelectionPanel;
    private TeamInfoPanel? m_teamInfoPanel;
    private Button? m_acceptButton, m_requestButton, m_deleteButton, m_claimButton, m_giftButton;
    /// <summary>
    /// The models made by DeployCharacter. They are attached to the group's slots, so
    /// UndeployCharacter has to destroy them one by one.
    /// </summary>
    private readonly List<Entity.Character> m_characterInstances = [];
    /// <summary>
    /// Taken once in OnCreate, so models keep going to that group even if another becomes current.
    /// </summary>
    private DisplayGroup.Group? m_displayGroup;
    private Player? m_player;

    /// <summary>
    /// Searched anew at each use, so it follows every refresh of the friend list.
    /// </summary>
    private CFriend? Friend => FriendSystem.Instance?[EFRIEND_TYPE.FRIEND].Find(m_player?.Id);

    /// <summary>
    /// The page fills at once from the player, while the friend lists are asked for one after
    /// another, each when the one before has answered. The buttons are set in the innermost
    /// callback, because their choice depends on all three lists.
    /// </summary>
    public void SetPlayer(Player player)
    {
        m_player = player;
        UpdateStatus();
        FriendSystem.Instance?.UpdateFriends(EFRIEND_TYPE.FRIEND, _ => FriendSystem.Instance?.UpdateFriends(EFRIEND_TYPE.REQUESTED,
            _ => FriendSystem.Instance?.UpdateFriends(EFRIEND_TYPE.PROPOSED, _ => UpdateFriendship())));
    }

    /// <summary>
    /// Fills the panels and rebuilds the models for the active team; it runs again after a change
    /// of team. The friendship buttons are not touched here.
    /// </summary>
    public void UpdateStatus()
    {
        if (m_player is not { } player)
            return;
        SetCaption(player.Name);
        m_playerInfo.OrNull()?.SetPlayer(player);
        m_teamSelectionPanel.OrNull()?.SetPlayer(player, OnActivateTeam);
        m_teamInfoPanel.OrNull()?.SetPlayer(player, player.ActiveTeam, 0);
        DeployCharacter();
    }

    /// <summary>Shows another team in this dialog only; the player's active team stays.</summary>
    public void OnActivateTeam(Team team)
    {
        // The team must be set first, because UpdateStatus reads ActiveTeam for the panel and for
        // the models.
        m_player?.ActivateTeam(team);
        UpdateStatus();
    }

    /// <summary>Opens the page of the team's leader, whose model stands in front.</summary>
    public void OnClickFocusedCharacter() => OnSelectedCharacter1st();

    public void OnSelectedCharacter1st() => OnSelectedCharacter(m_player?.ActiveTeam?.GetMember(0));

    public void OnSelectedCharacter2nd() => OnSelectedCharacter(m_player?.ActiveTeam?.GetMember(1));

    public void OnSelectedCharacter3rd() => OnSelectedCharacter(m_player?.ActiveTeam?.GetMember(2));

    /// <summary>
    /// A missing team or member arrives here as null, and the click then does nothing.
    /// </summary>
    public void OnSelectedCharacter(Character? unit)
    {
        if (unit is not null)
            SpecifyCharacterInfoDialog.Show(unit);
    }

    /// <summary>
    /// The list reports its choice to OnSelectedCharacter, so a pick there opens the same page as a
    /// click on a model.
    /// </summary>
    public void OnCharacterList() => DialogManager.Open<CharacterSelectDialog>("CHARACTER_SELECT_DIALOG")?.SetSelectedCallback(OnSelectedCharacter).SetPlayer(m_player);

    // ---------- friendship ----------

    public void OnAccept() => Befriend();

    public void OnRequest() => Befriend();

    public void OnDelete()
    {
        // The friend is looked up at the click and kept for the confirmation, so the one deleted
        // is the one named in the question.
        if (Friend is { } friend)
            DialogManager.OptionalMessageIndirect(TextTable.Format("FRIENDS_WILL_BE_DELETED", friend.name), () => FriendSystem.Instance?.DeleteFriend(friend, UpdateFriendship));
    }

    public void OnClaim()
    {
        if (Friend is { } friend)
            FriendSystem.Instance?.ClaimFromFriends([friend], _ => Done("FRIENDS_POINTS_TAKEN"));
    }

    public void OnGift()
    {
        if (Friend is { } friend)
            FriendSystem.Instance?.GiftToFriends([friend], _ => Done("SENT_FRIENDSHIP_POINT_TO"));
    }

    /// <summary>Either button may find that the other player has asked, or has taken back his request, in the meantime.</summary>
    private void Befriend()
    {
        // The notice is chosen in the callback, after the answer: if the two are friends by then
        // it says so, otherwise it says that a request was made.
        if (m_player is { } player && FriendSystem.Instance is { } friends)
            friends.AcceptFriend(player.Id, () => Done(friends.IsFriend(player) ? "FRIENDS_NOW" : "CHAT_FRIEND_ASKED"));
    }

    /// <summary>
    /// The notice comes first and does not depend on the page; UpdateFriendship itself stops if the
    /// page has gone.
    /// </summary>
    private void Done(string noticeId)
    {
        DialogManager.Notice(noticeId, null, Prices.FriendGift);
        UpdateFriendship();
    }

    /// <summary>
    /// Runs from server callbacks, which may arrive after the dialog is destroyed, hence the first
    /// check. A friend gets delete, claim and gift; a player who has asked gets only accept; a
    /// stranger gets only request. If a request to him is already pending, all five buttons are
    /// hidden.
    /// </summary>
    private void UpdateFriendship()
    {
        if (!this.Alive() || m_player is not { } player || FriendSystem.Instance is not { } friends)
            return;
        var isFriend = friends.IsFriend(player);
        var hasAsked = friends.IsRequested(player);
        m_acceptButton.Reveal(!isFriend && hasAsked);
        m_requestButton.Reveal(!isFriend && !hasAsked && !friends.IsProposed(player));
        m_deleteButton.Reveal(isFriend);
        m_claimButton.Reveal(isFriend);
        m_giftButton.Reveal(isFriend);
        UpdateGifts(friends, player);
    }

    /// <summary>
    /// Decides only whether the two gift buttons can be pressed; UpdateFriendship decides whether
    /// they are visible. It is separate so that OnUpdate can repeat it each frame.
    /// </summary>
    private void UpdateGifts(FriendSystem friends, Player player)
    {
        m_claimButton.Allow(friends.IsAvailableToClaim(player));
        m_giftButton.Allow(friends.IsAvailableToGift(player));
    }

    // ---------- life ----------

    protected override void OnCreate()
    {
        base.OnCreate();
        m_displayGroup = DisplayGroup.Current;
        // OnDestroy shows the navigation again; the two calls belong together.
        LobbyNavigationDialog.Show(false);
    }

    /// <summary>Sets the caption again, because its bar exists only from the first frame on.</summary>
    protected override void OnStart()
    {
        base.OnStart();
        SetCaption(m_player?.Name ?? "");
    }

    /// <summary>A day after the last gift the next one is due, also while the page is open.</summary>
    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (m_player is { } player && FriendSystem.Instance is { } friends)
            UpdateGifts(friends, player);
    }

    protected override void OnDisable()
    {
        if (Env.Fog.IsValidInstance)
            Env.Fog.Instance!.Pop();
        base.OnDisable();
    }

    protected override void OnDestroy()
    {
        UndeployCharacter();
        LobbyNavigationDialog.Show(true);
        base.OnDestroy();
    }

    /// <summary>
    /// The slot number is also the member's index in the team, so member 0 stands in slot 0. Old
    /// models go first, or a change of team would leave both sets standing. Without a group the
    /// comparison with null is false and the loop does not run.
    /// </summary>
    private void DeployCharacter()
    {
        UndeployCharacter();
        for (var slot = 0; slot < m_displayGroup?.m_attachInfo?.Length; slot++)
            if (Showcase.Display(m_displayGroup, slot, m_player?.ActiveTeam?.GetMember(slot)) is { } machine)
                m_characterInstances.Add(machine);
    }

    /// <summary>
    /// Skips models that are already gone, and empties the list so that a repeated call does
    /// nothing.
    /// </summary>
    private void UndeployCharacter()
    {
        foreach (var machine in m_characterInstances)
            machine.OrNull()?.Node.Destroy();
        m_characterInstances.Clear();
    }
}
