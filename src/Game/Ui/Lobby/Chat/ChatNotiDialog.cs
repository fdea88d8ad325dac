/*
 * Hands the line to its ChatMsgElement and, once opened, schedules its own Close, so the caller
 * need not do it.
 */
namespace OVMod.UI;

/// <summary>Shows one chat line for three seconds.</summary>
public class ChatNotiDialog : Dialog
{
    private const float Seconds = 3;

    private ChatMsgElement? m_msgElement;

    public void SetMessage(ChannelManager.SChatData line) => m_msgElement.OrNull()?.SetMessage(line);

    protected override void OnOpened()
    {
        base.OnOpened();
        Delay(Seconds, Close);
    }
}
