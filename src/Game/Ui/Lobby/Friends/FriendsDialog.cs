using OVMod.Engine.Ui;
using OVMod.Social;

namespace OVMod.UI;

/// <summary>The friends' screen: friends, received and sent requests, and recommended players.</summary>
public class FriendsDialog : Dialog
{
    /// <summary>The content of one tab. It has the same name as the tab's node.</summary>
    public sealed class Group
    {
        public string m_name = "";

        /// <summary>Whether the group lists the friends.</summary>
        public bool m_isDefaultPanel;
        public Node? m_group;
        public FriendListPanel? m_listPanel;
    }

    private Group[] m_group = [];
    private Label? m_requiredCountLabel;
    private TextInput? m_inputName;
    private Node[] m_requiredNotis = [];
    private FriendListPanel? m_curListPanel;

    public void UpdateNotis()
    {
        var count = PlayerManager.LocalPlayer?.RequiredFriends ?? 0;
        foreach (var mark in m_requiredNotis)
            mark.SetActive(count > 0);
        m_requiredCountLabel.PrintNumber(count, "0");
    }

    public void OnToggleGroup()
    {
        if (ActivateTab() is { m_isDefaultPanel: true })
            RequestList(EFRIEND_TYPE.FRIEND);
    }

    public void OnToggleRequestedList() => Choose(EFRIEND_TYPE.REQUESTED);

    public void OnToggleProposedList() => Choose(EFRIEND_TYPE.PROPOSED);

    public void OnToggleRecommendedList() => Choose(EFRIEND_TYPE.RECOMMENDED);

    public void OnReturnInput() => SearchcharacterFromName();

    /// <summary>Empties the name field. The server cannot search for names, and the game's own template has no such field.</summary>
    public void SearchcharacterFromName() => m_inputName.OrNull()?.Value = "";

    /// <summary>Shows the group of this name and hides the others.</summary>
    public Group? ActiveGroup(string name)
    {
        foreach (var group in m_group)
            group.m_group.Reveal(group.m_name == name);
        var chosen = Array.Find(m_group, group => group.m_name == name);
        m_curListPanel = chosen?.m_listPanel;
        return chosen;
    }

    /// <summary>Loads a list into the open tab. The answer is dropped if the player has left the tab.</summary>
    public void RequestList(EFRIEND_TYPE type)
    {
        if (m_curListPanel.OrNull() is not { } panel)
            return;
        panel.ClearList();
        FriendSystem.Instance?.UpdateFriends(type, group => StillShown()?.UpdateList(group.FriendList), () => StillShown()?.ShowFailure());

        FriendListPanel? StillShown() => panel == m_curListPanel ? panel.OrNull() : null;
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

    private Group? ActivateTab() => Toggle.Current is { Value: true } tab ? ActiveGroup(tab.Node.Name) : null;

    private void Choose(EFRIEND_TYPE type)
    {
        if (ActivateTab() is not null)
            RequestList(type);
    }
}
