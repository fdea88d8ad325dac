using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.Tools.Driving;
using OVMod.UI;

namespace OVMod.Tests.Journeys;

/// <summary>
/// A player who knows the game. He presses as soon as he sees what he wants, and never waits until a control is ready for him.
/// Each press has to count.
/// </summary>
public sealed class BriskTests : IDisposable
{
    /// <summary>Seconds from the moment when a control can be seen to the press; the second for one that pays.</summary>
    private const float Look = 0.3f, Read = 0.5f;

    private readonly DriveScript m_eyes = new(new InputDriver(), static () => { }, TextWriter.Null);
    private HeadlessGame? m_game;

    /// <summary>Seconds from one picture to the next.</summary>
    private float m_picture = 0.04f;

    public void Dispose() => m_game?.Dispose();

    [Theory]
    [InlineData(0.04f, 0)]
    [InlineData(0.1f, 0)] // the pictures come late
    [InlineData(0.04f, 300)] // the answers do
    public void No_click_is_lost(float picture, int answer)
    {
        m_game = new HeadlessGame("middle");
        m_game.Start();
        m_game.Play("play ways/sign-in.txt", "wait ROOKIE_CHECK_IN_REWARD_LIST_DIALOG 90",
            "server mail?key=REPAIR&code=1", "server mail?key=REPAIR&code=2", "server mail?key=REPAIR&code=3", "play ways/check-in.txt");
        m_game.Control($"delay?code={answer}&times=60");
        m_picture = picture;

        Click("Row/Store");
        Click("STORE_DIALOG/Tabs/Gold");
        for (var i = 0; i < 3; i++)
        {
            Click("Product 00/Lower/Buy");
            Click("PURCHASE_DIALOG/Plate/Card/Buy", Read);
            Click("REWARD_DIALOG/Ok");
        }
        Click("Product 00/Lower/Buy");
        See("PURCHASE_DIALOG/Plate/Card/Buy");
        Wait(Look);
        GoBack();
        Click("STORE_DIALOG/Tabs/Energy");
        See("STORE_DIALOG/Tabs/Energy/On");
        GoBack();

        Click("Row/Inventory");
        foreach (var tab in (string[])["TabGear", "TabMaterials", "TabSupplies", "TabEquipment"])
        {
            Click($"INVENTORY_DIALOG/Items/Tabs/{tab}");
            See($"INVENTORY_DIALOG/Items/Tabs/{tab}/On");
        }
        GoBack();

        Click("Top/Mail");
        for (var i = 0; i < 3; i++)
        {
            Click("Mails/List/Rows/Row/Take");
            Click("REWARD_DIALOG/Ok");
        }
        GoBack();

        Click("Top/Options");
        Click("LanguageTab");
        Click("KOREAN");
        See("Foot/Yes");
    }

    /// <summary>Draws other makes for a unit's gear, a click every 0.3 s, whether the answer has come or not.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(300)]
    public void Each_click_draws_new_gear_mounts(int answer)
    {
        const int Clicks = 6, Price = 1500;
        m_game = new HeadlessGame("middle");
        m_game.Start();
        m_game.Play("play ways/veteran.txt", "click Hangar", "wait HANGAR_DIALOG", "run 1", "click Team/Open", "wait CHARACTER_INFO_DIALOG", "run 1",
            "click Tabs/FITTING", "click Manage", "wait GEAR_MANAGEMENT_DIALOG", "run 1", "click Rebuild");
        var place = See("Drawing/Draw");
        Wait(1);
        var before = PlayerManager.LocalPlayer!.GamePoints;
        m_game.Control($"delay?code={answer}&times={Clicks}");

        for (var i = 0; i < Clicks; i++)
        {
            Pointer.Down(place);
            Pointer.Up(place);
            Wait(0.3f);
        }
        Wait(2);

        Assert.Equal(before - Clicks * Price, PlayerManager.LocalPlayer.GamePoints);
    }

    /// <summary>The black market is still closed, and a guide says so, letter by letter.</summary>
    [Fact]
    public void Whoever_presses_steadily_is_past_a_message_within_two_seconds()
    {
        m_game = new HeadlessGame("taught");
        m_game.Start();
        m_game.Play("play ways/newcomer.txt");
        foreach (var pace in (float[])[0.08f, 0.16f, 0.24f, 0.28f, 0.4f, 0.5f])
            foreach (var isClick in (bool[])[false, true])
            {
                m_game.Play("run 1", "click Places/Market", "wait COMMON_GUIDE_DIALOG");
                var next = 0f;
                for (var t = 0f; t < 2 && m_eyes.Seen("COMMON_GUIDE_DIALOG") != null; t += m_picture)
                {
                    if (t >= next - 0.01f)
                    {
                        next += pace;
                        Press(isClick);
                    }
                    DriveScript.HeadlessFrame(m_picture);
                }
                Assert.True(m_eyes.Seen("COMMON_GUIDE_DIALOG") == null, $"{(isClick ? "clicks" : "keys")} every {pace} s");
            }
    }

    private void Press(bool isClick)
    {
        if (isClick)
        {
            var place = new Vector2(Screen.Width - 240, 60);
            Pointer.Down(place);
            Pointer.Up(place);
        }
        else
        {
            Keyboard.Tap(Key.Enter);
        }
    }

    /// <summary>Presses Esc, and once more if the notice of a mission has come last: then that is closed first.</summary>
    private void GoBack()
    {
        while (DialogManager.Instance!.IsOnTop(DialogManager.Instance.GetDialog("ACHIEVEMENT_NOTI_DIALOG")))
        {
            Keyboard.Tap(Key.Escape);
            Wait(Look);
        }
        Keyboard.Tap(Key.Escape);
    }

    /// <summary>Clicks so many seconds after the control can be seen and nothing covers it.</summary>
    private void Click(string name, float after = Look)
    {
        var place = See(name);
        Wait(after);
        Until(static () => Pointer.MouseOn); // an answer may still be under way
        Pointer.Down(place);
        DriveScript.HeadlessFrame(m_picture);
        Pointer.Up(place);
        DriveScript.HeadlessFrame(m_picture);
    }

    private Vector2 See(string name)
    {
        var place = Vector2.Zero;
        Assert.True(Until(() => m_eyes.Seen(name) is { } control && InputDriver.Reach(control, out place, out _)), $"{name} did not come: the press before it was lost");
        return place;
    }

    private bool Until(Func<bool> holds)
    {
        for (var t = 0f; t < 10 && !holds(); t += m_picture)
            DriveScript.HeadlessFrame(m_picture);
        return holds();
    }

    private void Wait(float seconds)
    {
        for (var t = m_picture / 2; t < seconds; t += m_picture)
            DriveScript.HeadlessFrame(m_picture);
    }
}
