using OVMod.UI;

namespace OVMod;

/// <summary>
/// A promotion in a scene. The player becomes eligible, carries it out once, usually by following a link, and then sees it as
/// done. Its state is saved in the group Server of <see cref="Prefs"/>.
/// </summary>
public abstract class OVEventBase : Component
{
    public const int EVENT_UNPERFORMED = 0;
    public const int EVENT_AVAILABLE = 1;
    public const int EVENT_COMPLETED = 2;

    private const int NotRead = -1;

    /// <summary>A note for whoever builds the scene.</summary>
    public string m_comment = "";
    public string m_eventKey = "";

    /// <summary>The text id of a question before the link opens; empty asks nothing.</summary>
    [Names("tb_text")]
    public string m_messageId = "";
    public bool m_webLink = true;
    public string m_webUrl = "";

    private int m_status = NotRead;

    public bool IsUnperformed => PreLoad() == EVENT_UNPERFORMED;
    public bool IsAvailable => PreLoad() == EVENT_AVAILABLE;
    public bool IsCompleted => PreLoad() == EVENT_COMPLETED;

    /// <summary>Offers the link. The event then counts as completed, whatever the player answers.</summary>
    public virtual void Execute()
    {
        if (!m_webLink)
            return;
        if (m_messageId.Length == 0)
            OpenURL();
        else
            DialogManager.OptionalMessage(m_messageId, OpenURL);
        Completed();
    }

    /// <summary>Called when something has happened that may make the event available. Returns whether it did.</summary>
    public virtual bool Check(string category, string param)
    {
        Store(EVENT_AVAILABLE);
        return true;
    }

    public virtual void Completed() => Store(EVENT_COMPLETED);

    public void OpenURL() => App.OpenURL(m_webUrl);

    /// <summary>The state, read from the settings when it is first needed.</summary>
    private int PreLoad() => m_status == NotRead ? m_status = Prefs.GetInt(Prefs.Type.Server, m_eventKey) : m_status;

    private void Store(int status)
    {
        m_status = status;
        Prefs.SetInt(Prefs.Type.Server, m_eventKey, status);
    }
}

/// <summary>Becomes available when a stage is played.</summary>
public sealed class OVEventPVEPlay : OVEventBase
{
    [Names("tb_stage")]
    public string m_stageId = "";

    public override bool Check(string category, string param) => category == "PVE" && param == m_stageId && base.Check(category, param);
}
