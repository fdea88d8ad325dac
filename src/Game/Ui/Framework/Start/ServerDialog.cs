/*
 * Offers a list of servers in a scroll view that reuses its rows. SetServers must come before the
 * dialog opens, because OnPrepareToOpen calls UpdateList, which lays the rows out; OnCreate has by
 * then hooked up OnInitializeItem to fill them. A click on a row comes back through
 * OnSelectServer, which raises the event and then closes the dialog.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI.Server;

public delegate void onSelectServer(App.HttpServer server);

/// <summary>Lets the player choose a server.</summary>
public class ServerDialog : Dialog
{
    private Node? m_emptyGuide;
    private ScrollView? m_scrollView;
    private OVUIWrapContent? m_wrapContent;
    private readonly List<App.HttpServer> m_serverList = [];

    public event onSelectServer? OnSelectedServer;

    public void OnSelectServer(App.HttpServer server)
    {
        OnSelectedServer?.Invoke(server);
        Close();
    }

    /// <summary>Sets the servers to offer. Without this call the list is empty.</summary>
    public void SetServers(IEnumerable<App.HttpServer> servers)
    {
        m_serverList.Clear();
        m_serverList.AddRange(servers);
    }

    public void UpdateList()
    {
        m_emptyGuide.Reveal(m_serverList.Count == 0);
        if (m_wrapContent.Alive())
        {
            m_wrapContent.Clear();
            // Row indexes run downwards from 0, so the lower bound is negative.
            m_wrapContent.MinIndex = -m_serverList.Count;
            m_wrapContent.ResetPositions();
        }
        m_scrollView.OrNull()?.ResetPosition();
    }

    public void OnInitializeItem(Node row, int wrapIndex, int realIndex)
    {
        if (row.Get<ServerListElement>() is not { } element)
            return;
        // Turns the negative row index into a list position. With 3 servers, -2 shows the third
        // one, while -3 gives 3, which is past the end, so that row is hidden.
        var index = Math.Abs(realIndex);
        row.SetActive(index < m_serverList.Count);
        if (index < m_serverList.Count)
            element.SetInfo(m_serverList[index], OnSelectServer);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (m_wrapContent.Alive())
            m_wrapContent.FillRow = OnInitializeItem;
    }

    protected override void OnPrepareToOpen()
    {
        base.OnPrepareToOpen();
        UpdateList();
    }
}
