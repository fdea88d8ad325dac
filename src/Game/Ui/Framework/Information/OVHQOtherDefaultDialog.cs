/*
 * Loads another player by id and shows that player's team, cards and friend buttons.
 * RequestPlayerInfo leads to OnReceivedPlayerInfo, which stores the player and calls UpdateStatus
 * to place the units, fill the cards and open the panel. The friend buttons follow later, when the
 * friend lists have arrived. One slot number links a team member, its info panel and its displayed
 * unit. The dialog owns the displayed units and destroys them on refresh, on closing and on its
 * own destruction.
 */
using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.Social;
using OVMod.UI;

namespace OVMod;

/// <summary>Another player's lobby: shows the active team, and has buttons to send a gift or a friend request.</summary>
public class OVHQOtherDefaultDialog : Dialog
{
    protected PlayerInfo? m_playerInfo;
    private CharInstanceInfoPanel[] m_characterInfoPanel = [];
    private Button? m_buttonSendEnergy, m_buttonRequestFriend;
    private Node? m_guideObject;
    private string m_pid = "";
    private Player? m_player;
    /// <summary>
    /// One entry for each team slot, sized in OnCreate. Without Configure it stays empty, and the
    /// loops over slots do nothing.
    /// </summary>
    private Entity.Character?[] m_characterInstances = [];

    public void SetPlayer(string pid) => m_pid = pid;

    public void RequestPlayerInfo(string pid)
    {
        SetPlayer(pid);
        ServerCall.Load<HttpRecvData.SViewPlayerRecv>((http, answer) => http.ReqViewPlayerInfo(pid, answer), answer =>
        {
            // Compares the id of this request with the latest one: if A is requested and then B, a
            // late answer for A is dropped. A player that cannot be built is ignored as well.
            if (this.Alive() && pid == m_pid && PlayerManager.BuildSpecifiedPlayer(answer.PlayerInfo) is { } player)
                OnReceivedPlayerInfo(player);
        }, () => OnFailedPlayerInfo(0), "REQUEST_REFUSED");
    }

    public virtual void OnReceivedPlayerInfo(Player player)
    {
        m_player = player;
        UpdateStatus();
    }

    public bool OnFailedPlayerInfo(int errorCode) => false;

    public void OnCompletedSendPoints(string friendId)
    {
        m_buttonSendEnergy.Allow(false);
        DialogManager.MessageIndirect(TextTable.Format("SENT_FRIENDSHIP_POINT_TO", Prices.FriendGift));
    }

    public void OnCompletedAddRequest(string pid)
    {
        EndFriendRequest();
        DialogManager.MessageIndirect(TextTable.Format("SENT_FRIEND_REQUEST_TO", m_player?.Name));
    }

    public bool OnFailedAddRequest(int errorCode)
    {
        // A failed request ends like a sent one, with the button disabled and the guide hidden.
        EndFriendRequest();
        DialogManager.Message("OV_FRIEND_REQUEST_FAIL");
        return true;
    }

    public void OnSelectedViewCharacters() => DialogManager.Open<OVHQCharacterListDialog>("HQ_CHARACTER_LIST_DIALOG")?.SetPlayer(m_player);

    public void OnSelectedSendEnergy()
    {
        // The gift call takes the entry from the friend list, not the loaded player, so nothing is
        // sent to someone who is not in that list.
        if (m_player is { } player && FriendSystem.Instance is { } friends && friends[EFRIEND_TYPE.FRIEND].Find(player.Id) is { } friend)
            friends.GiftToFriends([friend], _ => IfOpen(() => OnCompletedSendPoints(player.Id)));
    }

    public void OnSelectedRequestFriend()
    {
        // Nobody can send a request to themselves. Both answers pass through IfOpen, as the dialog
        // may have closed by then.
        if (m_player is { } player && player.Id != PlayerManager.LocalPlayer?.Id)
            FriendSystem.Instance?.AcceptFriend(player.Id, () => IfOpen(() => OnCompletedAddRequest(player.Id)), () => IfOpen(() => OnFailedAddRequest(0)));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (Configure.IsRegistered)
            m_characterInstances = new Entity.Character?[Configure.Instance.GetInteger("MAX_TEAM_MEMBER", 0)];
        // The panels stay empty until the player's data arrives.
        foreach (var panel in m_characterInfoPanel)
            panel.OrNull()?.SetCharacter(null, null);
    }

    protected override void OnClosed()
    {
        DestroyCharacterInstances();
        base.OnClosed();
    }

    protected override void OnDestroy()
    {
        // Covers a dialog destroyed without being closed. After a normal close the array holds
        // only nulls, so the second call finds nothing to destroy.
        DestroyCharacterInstances();
        base.OnDestroy();
    }

    public void UpdateStatus()
    {
        UpdateOtherPlayerCharacters();
        UpdateCards();
        OpenPanel();
    }

    /// <summary>Does the same as <see cref="UpdateStatus"/>, but one step a frame.</summary>
    public IEnumerator<Wait> updateStatus()
    {
        UpdateOtherPlayerCharacters();
        yield return Wait.Frame;
        UpdateCards();
        yield return Wait.Frame;
        OpenPanel();
    }

    private void UpdateCards()
    {
        m_playerInfo.OrNull()?.SetPlayer(m_player);
        // The proposed list is requested only once the friend list has answered, so
        // UpdateFriendship decides with both refreshed.
        FriendSystem.Instance?.UpdateFriends(EFRIEND_TYPE.FRIEND, _ =>
            FriendSystem.Instance?.UpdateFriends(EFRIEND_TYPE.PROPOSED, _ => IfOpen(UpdateFriendship)));
        // Stops at the shorter array: five panels and three slots fill three panels.
        for (var slot = 0; slot < m_characterInfoPanel.Length && slot < m_characterInstances.Length; slot++)
            m_characterInfoPanel[slot].OrNull()?.SetCharacter(m_player, m_player?.ActiveTeam?.GetMember(slot), slot);
    }

    /// <summary>Shows the gift button for a friend, and the request button for a player who has not been asked yet.</summary>
    private void UpdateFriendship()
    {
        if (m_player is not { } player || FriendSystem.Instance is not { } friends)
            return;
        var isFriend = friends.IsFriend(player);
        // Friends, players already asked and the local player get no request button.
        var canAsk = !isFriend && !friends.IsProposed(player) && player.Id != PlayerManager.LocalPlayer?.Id;
        m_buttonSendEnergy.Reveal(isFriend);
        // A friend who cannot receive a gift now still has the button in view, but disabled.
        if (isFriend && !friends.IsAvailableToGift(player))
            m_buttonSendEnergy.Allow(false);
        m_buttonRequestFriend.Reveal(canAsk);
        m_guideObject.Reveal(canAsk);
    }

    public void UpdateOtherPlayerCharacters()
    {
        // The old units go first, or a refresh would lose its references to them and leave them
        // standing in the scene.
        DestroyCharacterInstances();
        if (DisplayGroup.Current is not { } group)
            return;
        // A group without attach points counts as length 0, so no unit is placed.
        for (var slot = 0; slot < m_characterInstances.Length && slot < (group.m_attachInfo?.Length ?? 0); slot++)
            m_characterInstances[slot] = Showcase.Display(group, slot, m_player?.ActiveTeam?.GetMember(slot));
    }

    public void DestroyCharacterInstances()
    {
        foreach (var unit in m_characterInstances)
            unit.OrNull()?.Node.Destroy();
        // Clearing the entries lets this method run repeatedly without destroying a unit twice.
        Array.Clear(m_characterInstances);
    }

    private void EndFriendRequest()
    {
        m_buttonRequestFriend.Allow(false);
        m_guideObject.Reveal(false);
    }

    /// <summary>Drops an answer that arrives after the dialog has closed.</summary>
    private void IfOpen(Action action)
    {
        // Checks that the dialog still exists before asking whether it is open, since an answer
        // can outlive it.
        if (this.Alive() && IsOpen)
            action();
    }
}
