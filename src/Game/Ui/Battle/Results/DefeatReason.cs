using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Shows on its label why the battle was lost.</summary>
public sealed class DefeatReason : Component
{
    protected override void OnStart()
    {
        var reason = Scene.Play.Instance.OrNull()?.DefeatReason ?? "";
        Get<Label>()!.Text = reason.Length > 0 ? TextTable.Localization(reason) : "";
    }
}
