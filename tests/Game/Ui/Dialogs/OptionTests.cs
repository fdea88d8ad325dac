/*
 * Checks that the option dialog applies each change at once, keeps it over a restart and writes
 * nothing when it is only looked at. Each test has a settings file in its own temporary folder,
 * and calling Start again stands for a restart, because a fresh store then reads that file. App,
 * Prefs and Screen hold static state that the tests share with the dialog, so each test sets or
 * checks the values it starts from.
 */
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod.Tests.Game.Ui.Dialogs;

public sealed class OptionTests : DialogTest, IDisposable
{
    private static readonly string[] s_tabs = ["SoundTab", "InfoTab", "LanguageTab", "GameTab"];

    private readonly string m_folder = Directory.CreateTempSubdirectory("ovmod-options").FullName;

    public OptionTests() => Start();

    private string Settings => Path.Combine(m_folder, "settings.json");

    /// <summary>
    /// The store without a file goes in first, so that nothing writes to the folder after it is
    /// deleted.
    /// </summary>
    public void Dispose()
    {
        Prefs.Initialize(new PreferenceStore());
        Directory.Delete(m_folder, recursive: true);
    }

    private void Start() => Prefs.Initialize(new PreferenceStore(Settings));

    private static void Open()
    {
        DialogManager.OpenOption();
        Frames(20);
    }

    [Fact]
    public void Opening_leafing_and_closing_change_nothing()
    {
        // Level 0 is what Quality/Low stands for, which is checked below.
        App.SetGraphicLevel(0);
        App.DPad4LeftHands = false;
        var before = Values();
        Open();
        foreach (var tab in s_tabs)
            Click(Loop.Find(tab)!);
        Assert.True(Loop.Find("Quality/Low")!.Get<Toggle>()!.Value);
        Click(Loop.Find("LanguageTab")!);
        Assert.Equal("chosen", Loop.Find("ENGLISH")!.Get<Sprite>()!.Name); // marked while the page was hidden
        Manager.BackKeyProcessing();
        Frames(20);
        Assert.Equal(before, Values());
        // An unchanged graphics level must not bring up the question about a restart.
        Assert.Null(Loop.FindFirst<MessageBox>());

        // The two HasKey results reveal a default that was written just by opening the dialog,
        // which would leave the values themselves equal.
        string Values() => string.Join(',', App.GetGraphicLevel(), App.GetFPSLevel(), App.IsNeverSleep, App.UsingVibration, App.DPad4LeftHands, App.IsMutedBGM, App.IsMutedSFX, App.FXVolume, App.BGVolume)
            + Prefs.HasKey(Prefs.Type.System, "FRAME_RATE") + Prefs.HasKey(Prefs.Type.System, "BGM_ON");
    }

    [Fact]
    public void A_change_counts_at_once_and_survives_a_kill()
    {
        Open();
        Click(Loop.Find("Quality/High")!);
        Click(Loop.Find("Rate/Low")!);
        Click(Loop.Find("RightHand")!);
        Click(Loop.Find("SoundTab")!);
        // Ten steps lead from full volume to silence: the first click gives 0.9, the tenth 0. The
        // check for mute comes before each click, so only the last step may switch the effects
        // off.
        for (var i = 0; i < 10; i++)
        {
            Assert.False(App.IsMutedSFX);
            Click(Loop.Find("Less2")!);
            Assert.Equal(0.9f - i * 0.1f, App.FXVolume, 4);
        }
        Assert.True(Loop.Find("Effects/Off1")!.Get<Toggle>()!.Value);
        Click(Loop.Find("Less1")!);
        File.WriteAllText(Settings + ".new", "{ half a fi"); // the game was killed while it was writing the next change

        // The half-written neighbour file must be passed over: the values have to come from the
        // last complete settings.json.
        Start();
        Assert.Equal((2, 0, false), (App.GetGraphicLevel(), App.GetFPSLevel(), App.DPad4LeftHands));
        Assert.Equal((0f, true, 0.9f, false), (App.FXVolume, App.IsMutedSFX, App.BGVolume, App.IsMutedBGM));

        // The dialog is still open. One step up from 0 gives 0.1 and switches the effects on
        // again.
        Click(Loop.Find("More2")!);
        Assert.Equal((0.1f, false), (App.FXVolume, App.IsMutedSFX));
        Manager.BackKeyProcessing();
        Frames(20);
        Assert.NotNull(Loop.FindFirst<MessageBox>()); // the new graphics quality needs a restart
    }

    [Fact]
    public void The_screen_stays_on_unless_the_player_lets_it_sleep()
    {
        App.ApplyNeverSleep(true);
        Assert.True(Screen.NeverSleeps);
        Open();
        Click(Loop.Find("Awake/Off1")!);
        Assert.False(Screen.NeverSleeps);

        Start();
        Assert.False(App.IsNeverSleep);
        Click(Loop.Find("Awake/On1")!);
        Assert.True(Screen.NeverSleeps);
    }

    [Fact]
    public void Turning_down_never_switches_on_and_what_is_switched_on_is_heard()
    {
        (App.IsMutedBGM, App.FXVolume, App.IsMutedSFX) = (true, 0, true);
        Open();
        Click(Loop.Find("SoundTab")!);
        Click(Loop.Find("Less1")!);
        Click(Loop.Find("Effects/On1")!);
        // Music went from 1 to 0.9 and stayed muted. Effects were switched on at volume 0, which
        // would be silent, so they were lifted to 0.1.
        Assert.Equal((0.9f, true, 0.1f, false), (App.BGVolume, App.IsMutedBGM, App.FXVolume, App.IsMutedSFX));
        Assert.Equal((0.9f, 0.1f), (Loop.Find("MusicBar")!.Get<Slider>()!.Value, Loop.Find("EffectBar")!.Get<Slider>()!.Value));
    }

    [Fact]
    public void The_controls_of_a_battle_follow_the_hand_also_while_it_runs()
    {
        string[] names = ["Stick", "Attack", "Special", "Target", "Skill1", "Skill2", "Ultimate"];
        App.DPad4LeftHands = false;
        DialogManager.Open("PVP_TAG_HUD_DIALOG");
        var right = Places();
        App.DPad4LeftHands = true;
        var left = Places();
        Assert.True(left[0] < 0 && left[1] > 0);
        // Changing hands mirrors each control about the middle of the screen, so only the sign of
        // X differs.
        Assert.Equal(left.Select(x => -x), right);

        float[] Places()
        {
            // The HUD is not opened again between the two readings; these frames let it move its
            // controls while it runs.
            Frames(2);
            return [.. names.Select(name => MathF.Round(Loop.Find(name)!.WorldPosition.X, 2))];
        }
    }
}
