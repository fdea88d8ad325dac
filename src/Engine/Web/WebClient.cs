using System.Net;

namespace OVMod.Engine;

/// <summary>Makes the clients of all web requests. They use the system's proxy, but reach addresses on this computer without one.</summary>
public static class WebClient
{
    public static HttpClient New() => new(new SocketsHttpHandler { Proxy = new OutwardProxy(), PooledConnectionLifetime = TimeSpan.FromMinutes(5) })
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };

    private sealed class OutwardProxy : IWebProxy
    {
        public ICredentials? Credentials
        {
            get => HttpClient.DefaultProxy.Credentials;
            set => HttpClient.DefaultProxy.Credentials = value;
        }

        public Uri? GetProxy(Uri destination) => IsBypassed(destination) ? null : HttpClient.DefaultProxy.GetProxy(destination);

        public bool IsBypassed(Uri host) => host.IsLoopback || HttpClient.DefaultProxy.IsBypassed(host);
    }
}
