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
        Click("INVENTORY_DIALOG/Items/Tabs/TabGear");
        Click("Row/Item7");
        Click("Details/Foot/Sell");
        See("Foot/Yes");
        Wait(Look);
        GoBack();
        Wait(Look);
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

    /// <summary>Draws other makes for a unit's gear, a click every 0.3 s.</summary>
    [Fact]
    public void Each_click_draws_new_gear_mounts()
    {
        const int Clicks = 6, Price = 1500;
        m_game = new HeadlessGame("middle");
        m_game.Start();
        m_game.Play("play ways/veteran.txt", "click Hangar", "wait HANGAR_DIALOG", "run 1", "click Team/Open", "wait CHARACTER_INFO_DIALOG", "run 1",
            "click Tabs/FITTING", "click Manage", "wait GEAR_MANAGEMENT_DIALOG", "run 1", "click Rebuild");
        var place = See("Drawing/Draw");
        Wait(1);
        var before = PlayerManager.LocalPlayer!.GamePoints;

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
                Assert.True(Press(isClick ? new Vector2(Screen.Width - 240, 60) : null, pace, 2, () => m_eyes.Seen("COMMON_GUIDE_DIALOG") == null), $"{(isClick ? "clicks" : "keys")} every {pace} s");
            }
    }

    /// <summary>
    /// Presses buttons that spend something from the moment when they can be seen, and so also too early. The server refuses each
    /// time, so that nothing is spent and the next hand finds the same.
    /// </summary>
    [Fact]
    public void Whoever_presses_steadily_gets_on_and_whoever_hammers_spends_nothing()
    {
        m_game = new HeadlessGame("middle");
        m_game.Start();
        m_game.Play("play ways/veteran.txt");

        Try("startresearch", "TUTORIAL_GUIDE_INDICATOR/Frame", () => DialogManager.Open<UI.Tutorial.GuideIndicator>("TUTORIAL_GUIDE_INDICATOR")!.SetGuide(Data.TutorialGuideTable.Instance.Find("TGUIDE06_05")!),
            "click Places/Research", "run 1", "click Card1");
        Try("purchaseproduct", "PURCHASE_DIALOG/Plate/Card/Buy", () => m_game.Play("click \"Product 00/Lower/Buy\""), "key Escape", "key Escape", "click Row/Store", "click STORE_DIALOG/Tabs/Gold");
        Try("sellitem", "OptionalMessageBox/Box/Foot/Yes", () => m_game.Play("click Details/Foot/Sell"), "key Escape", "click Row/Inventory", "click TabGear", "run 1", "click Row/Item7");
        Try("upgradeitem", "UPGRADE_ITEM_DIALOG/Plate/Functions/Execute", () => m_game.Play("click Details/Growth/Upgrade"), "click TabEquipment", "run 1", "click Row/Item6");
        Try("pvestage", "DECK_PVE_ADVENTURE_DIALOG/Sheet/Fight", () => m_game.Play("click Go"), "key Escape", "click LOBBY_DIALOG/Campaign", "run 1", "click Planets/EARTH");

        void Try(string path, string button, Action open, params string[] way)
        {
            m_game.Play([.. way, "run 1"]);
            m_game.Control($"refuse?path={path}&code=1204&times=100");
            for (var pace = 2; pace <= 12; pace++)
                foreach (var isClick in (bool[])[false, true])
                {
                    open();
                    var place = See(button);
                    Assert.True(Press(isClick ? place : null, pace / 10f, 3, static () => Loop.FindFirst<Notice>() != null) == pace > 2, $"{path}: {(isClick ? "clicks" : "keys")} every {pace / 10f} s");
                    Loop.FindFirst<Notice>()?.Close();
                    Wait(1);
                    m_eyes.Seen(button)?.GetAbove<Dialog>()!.Cancel();
                    Wait(1);
                }
        }
    }

    /// <summary>Presses Enter, or clicks at a place, at an even pace for so many seconds, or until it has had its effect.</summary>
    private bool Press(Vector2? place, float pace, float seconds, Func<bool> isDone)
    {
        var next = 0f;
        for (var t = 0f; t < seconds && !isDone(); t += m_picture)
        {
            if (t >= next - 0.01f)
            {
                next += pace;
                if (place is { } pixel)
                {
                    Pointer.Down(pixel);
                    Pointer.Up(pixel);
                }
                else
                {
                    Keyboard.Tap(Key.Enter);
                }
            }
            DriveScript.HeadlessFrame(m_picture);
        }
        return isDone();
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
