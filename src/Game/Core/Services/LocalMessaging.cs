namespace OVMod;

/// <summary>Push messaging on this device, in place of an outside service: a token that is kept, and messages by topic.</summary>
public sealed class LocalMessaging
{
    public sealed record PushMessage(string Topic, string Title, string Body);

    private const string TokenKey = "PUSH_TOKEN";

    private readonly HashSet<string> m_topics = [];

    public event Action<string>? TokenReceived;

    public event Action<PushMessage>? MessageReceived;

    /// <summary>Tells the listeners this device's token, which is made at the first start.</summary>
    public void Register()
    {
        var token = Prefs.GetString(Prefs.Type.System, TokenKey);
        if (token.Length == 0)
            Prefs.SetString(Prefs.Type.System, TokenKey, token = Guid.NewGuid().ToString("N"));
        TokenReceived?.Invoke(token);
    }

    public void Subscribe(string topic) => m_topics.Add(topic);

    public void Unsubscribe(string topic) => m_topics.Remove(topic);

    /// <summary>False when the device has not subscribed to the message's topic.</summary>
    public bool Deliver(PushMessage message)
    {
        if (!m_topics.Contains(message.Topic))
            return false;
        MessageReceived?.Invoke(message);
        return true;
    }
}
