using OVMod.Engine.Ui;

namespace OVMod.UI;

// The settings of the page "Game" that are either off or on.
public partial class OptionDialog
{
    /// <param name="Name">The name of its row</param>
    /// <param name="Change">Stores the setting, and does what else a change needs</param>
    private sealed record Switch(string Name, string TextId, Func<bool> IsOn, Action<bool> Change);

    private const float RowHeight = 60;

    /// <summary>The group of the first row's two toggles. No toggle of the screen's file has a higher one.</summary>
    private const int FirstGroup = 200;

    private Node? m_switch, m_keys;

    /// <summary>The rows from top to bottom. A new setting is a line here, and App.IsOn("NAME_OF_SETTING") asks for it.</summary>
    private Switch[] Switches =>
    [
        new("Shake", "OPTIONS_SHAKE", () => App.UsingVibration, on => (on ? (Action)OnSelectedVibrationOn : OnSelectedVibrationOff)()),
        new("News", "OPTIONS_NEWS", () => App.IsAllowNotification, on => (on ? (Action)OnSelectedAllowNotiOn : OnSelectedAllowNotiOff)()),
        new("Awake", "OPTIONS_AWAKE", () => App.IsNeverSleep, on => (on ? (Action)OnSelectedNeverSleepOn : OnSelectedNeverSleepOff)()),
    ];

    /// <summary>Makes a row for each setting, above the one that names the key for the full screen.</summary>
    private void MakeSwitches()
    {
        if (m_switch is not { Parent: { } page } sample)
            return;
        var top = sample.Get<Widget>()!.Top;
        foreach (var setting in Switches)
        {
            var row = sample.Clone(page);
            row.Name = setting.Name;
            row.Get<Widget>()!.Top = top;
            row.Find("Title")!.Get<Label>()!.Text = TextTable.Localization(setting.TextId);
            foreach (var (name, on) in new[] { ("Off1", false), ("On1", true) })
            {
                var toggle = row.Find(name)!.Get<Toggle>()!;
                toggle.Group = FirstGroup + (int)top;
                toggle.Change.Set(() => Choose(setting.IsOn(), on, setting.Change));
            }
            row.SetActive(true);
            top += RowHeight;
        }
        m_keys.OrNull()?.Get<Widget>()!.Top = top;
        ShowSwitches();
    }

    private void ShowSwitches()
    {
        foreach (var setting in Switches)
            if (m_switch?.Parent?.Find(setting.Name) is { } row)
                Set(setting.IsOn(), row.Find("On1")!.Get<Toggle>(), row.Find("Off1")!.Get<Toggle>());
    }
}
