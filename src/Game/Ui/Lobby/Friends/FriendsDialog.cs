using OVMod.Engine.Ui;
using OVMod.Social;

namespace OVMod.UI;

/// <summary>Friends, requests in both directions, and captains to meet.</summary>
public class FriendsDialog : Dialog
{
    private FriendListPanel? m_listPanel;
    private Node[] m_requiredNotis = [];
    private EFRIEND_TYPE m_type;

    public void UpdateNotis()
    {
        foreach (var mark in m_requiredNotis)
            mark.SetActive(PlayerManager.LocalPlayer is { RequiredFriends: > 0 });
    }

    public void OnToggleFriendList() => Choose(EFRIEND_TYPE.FRIEND);

    public void OnToggleRequestedList() => Choose(EFRIEND_TYPE.REQUESTED);

    public void OnToggleProposedList() => Choose(EFRIEND_TYPE.PROPOSED);

    public void OnToggleRecommendedList() => Choose(EFRIEND_TYPE.RECOMMENDED);

    /// <summary>An answer for a tab that was left meanwhile is not shown.</summary>
    public void RequestList(EFRIEND_TYPE type)
    {
        m_type = type;
        m_listPanel.OrNull()?.Show(type, []);
        FriendSystem.Instance?.UpdateFriends(type, group =>
        {
            if (this.Alive() && m_type == type)
                m_listPanel.OrNull()?.Show(type, group.FriendList);
        });
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.UPDATE_REQUESTED_FRIENDS, UpdateNotis);
    }

    protected override void OnStart()
    {
        base.OnStart();
        UpdateNotis();
    }

    private void Choose(EFRIEND_TYPE type)
    {
        if (Toggle.Current is { Value: true })
            RequestList(type);
    }
}
