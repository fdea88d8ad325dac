/*
 * Keeps the server and callback that SetInfo last gave this row, prints the server's address, and
 * passes the server to the callback on a click; a row without a server ignores clicks.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI.Server;

/// <summary>A row of the server list.</summary>
public sealed class ServerListElement : Component
{
    private Label? m_labelName;
    private App.HttpServer? m_server;
    private Action<App.HttpServer>? m_callback;

    public void SetInfo(App.HttpServer server, Action<App.HttpServer>? callback)
    {
        (m_server, m_callback) = (server, callback);
        UpdateData();
    }

    public void UpdateData() => m_labelName.Print(m_server?.m_address);

    public void OnSelectServer()
    {
        if (m_server is not null)
            m_callback?.Invoke(m_server);
    }
}
