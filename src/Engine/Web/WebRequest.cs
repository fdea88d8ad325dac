using System.Diagnostics;
using System.Net.Http.Headers;

namespace OVMod.Engine;

/// <summary>
/// One exchange with a web server. It runs in the background. Check <see cref="IsDone"/> in each tick, and then either the
/// error or status and data.
/// </summary>
public sealed class WebRequest : IDisposable
{
    private const int LongestAnswer = 256 << 20;

    private static readonly HttpClient s_client = MakeClient();

    private readonly CancellationTokenSource m_cancel = new();
    private volatile bool m_done;
    private HttpResponseHeaders? m_answerHeaders;
    private long m_arrived;

    /// <summary>Starts the request at once. Addresses other than http and https are an error.</summary>
    public WebRequest(string url, string method = "GET", byte[]? body = null, float seconds = 15, params (string Name, string Value)[] headers)
    {
        Url = url.Replace(" ", "%20", StringComparison.Ordinal);
        m_cancel.CancelAfter(TimeSpan.FromSeconds(seconds));
        _ = PendingWork.Track(Task.Run(() => Exchange(method, body, headers)));
    }

    public string Url { get; }
    public bool IsDone => m_done;

    /// <summary>The server was not reached, or its answer broke off or came too late.</summary>
    public bool IsNetworkError { get; private set; }

    public string Error { get; private set; } = "";
    public int Status { get; private set; }
    public byte[] Data { get; private set; } = [];

    /// <summary>The seconds since the answer has arrived. A long tick can keep it waiting.</summary>
    public double Age => Stopwatch.GetElapsedTime(m_arrived).TotalSeconds;

    /// <summary>A header of the answer; null when there is none.</summary>
    public string? Header(string name) => IsDone && m_answerHeaders?.TryGetValues(name, out var values) == true ? string.Join(',', values) : null;

    public void Abort() => m_cancel.Cancel();

    public void Dispose() => Abort();

    public static bool IsWebAddress(string? url) =>
        Uri.TryCreate(url, UriKind.Absolute, out var address) && (address.Scheme == Uri.UriSchemeHttp || address.Scheme == Uri.UriSchemeHttps);

    private static HttpClient MakeClient()
    {
        var client = WebClient.New();
        client.MaxResponseContentBufferSize = LongestAnswer;
        return client;
    }

    private async Task<int> Exchange(string method, byte[]? body, (string Name, string Value)[] headers)
    {
        try
        {
            if (!IsWebAddress(Url))
                throw new HttpRequestException("Not a web address: " + Url);
            using var request = new HttpRequestMessage(new HttpMethod(method), Url);
            if (body != null)
            {
                request.Content = new ByteArrayContent(body);
                request.Content.Headers.ContentType = new MediaTypeHeaderValue("application/octet-stream");
            }
            foreach ((var name, var value) in headers)
                request.Headers.TryAddWithoutValidation(name, value);
            using var response = await s_client.SendAsync(request, m_cancel.Token);
            m_answerHeaders = response.Headers;
            Data = await response.Content.ReadAsByteArrayAsync(m_cancel.Token);
            Status = (int)response.StatusCode;
            if (!response.IsSuccessStatusCode)
                Error = $"HTTP/{response.Version} {Status} {response.ReasonPhrase}";
        }
        catch (Exception e) when (e is HttpRequestException or OperationCanceledException or IOException or InvalidOperationException)
        {
            Data = [];
            IsNetworkError = true;
            Error = e is OperationCanceledException ? "Request timeout" : e is HttpRequestException { InnerException: not null } or IOException ? "No answer" : e.Message;
        }
        m_arrived = Stopwatch.GetTimestamp();
        m_done = true;
        return Status;
    }
}
