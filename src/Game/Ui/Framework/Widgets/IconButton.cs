using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Gives a button that has only an icon its hint, and the close button its sound. The hint of the icon "mail" is the text HINT_MAIL.</summary>
public sealed class IconButton : Component
{
    private string m_icon = "";

    /// <summary>The id of a hint to use instead of the icon's.</summary>
    private string m_hint = "";
    private AudioClip? m_closeSound;

    protected override void OnStart()
    {
        var id = m_hint.Length > 0 ? m_hint : "HINT_" + m_icon.ToUpperInvariant();
        if (m_hint.Length > 0 || TextTable.IsValid(id))
            Node.GetOrAdd<Hint>().Text = TextTable.Localization(id);
        if (m_icon == "close" && Get<Button>() is { } button)
            button.Get<ButtonSound>()?.Clip = m_closeSound;
    }
}
