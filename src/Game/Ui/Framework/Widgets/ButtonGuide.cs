using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Shows a notice when the button or toggle on its node is pressed. The toggle switches itself off again.</summary>
public sealed class ButtonGuide : Component
{
    [Names("tb_text")]
    private string m_textId = "";
    private bool m_isInitialized;

    public void OnButtonClick() => DialogManager.Notice(m_textId);

    public void OnToggleClick()
    {
        if (!m_isInitialized)
        {
            m_isInitialized = true;
            return;
        }
        if (Toggle.Current is not { Value: true } toggle)
            return;
        DialogManager.Notice(m_textId);
        toggle.Value = false;
    }

    protected override void OnStart()
    {
        if (Get<Button>() is { } button)
            button.Click.Add(OnButtonClick);
        else if (Get<Toggle>() is { } toggle)
        {
            toggle.Group = 0;
            toggle.Change.Add(OnToggleClick);
        }
    }
}
