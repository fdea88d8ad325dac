namespace OVMod;

/// <summary>Sends a message on the bus when its button is pressed.</summary>
public sealed class OVUIButtonMessenger : Component
{
    private string m_message = "";

    public void OnSelected() => Bus.Send(m_message);
}
