/*
 * Checks the layout helpers, small widgets, lists and model views. Layout, Widgets and Lists drive
 * one piece each and compare sizes, depths, texts and items with fixed values or with the
 * inventory. The three pieces that show a model share Model, which checks the staging point, runs
 * the piece's own check while the dialog is open, and then closes it. Several values are read in
 * the middle of an animation, so the lengths of the runs belong to what is checked.
 */
using System.Globalization;
using System.Numerics;
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.Tools.Gallery;
using OVMod.UI;

namespace OVMod.Tests.Game.Gallery;

public sealed class WidgetChecks : IShelfChecks
{
    public Dictionary<string, PieceCheck> Checks => new()
    {
        ["layout-helpers"] = (game, _) => Layout(game),
        ["small-widgets"] = (game, _) => Widgets(game),
        ["list-helpers"] = (game, _) => Lists(game),
        ["mesh-viewer"] = (game, _) => Model(game, model =>
        {
            game.Play("click Plate/View", "run 0.2");
            // The view button replaces the model: the old one is gone and exactly one other child
            // is in the mount.
            Assert.False(model.Alive());
            Assert.Single(Loop.Find("Turntable/Mount")!.Children);
        }),
        ["mesh-view-dialog"] = (game, _) => Model(game, model =>
        {
            game.Play("click Plate/View", "run 0.2");
            // Here the model stays alive, and only the parts that draw it are switched off.
            Assert.All(model.GetAllBelow<OVMod.Engine.Rendering.Drawable>(), part => Assert.False(part.Enabled));
        }),
        ["camera-view-dialog"] = (game, _) => Model(game, model => Assert.True(model.IsActive)),
    };

    private static T At<T>(string path) where T : class => Loop.Find(path)!.Get<T>()!;

    private static void Layout(HeadlessGame game)
    {
        // The switch is off at the start and has to be on after the run, so it must be read before
        // time passes.
        Assert.False(At<Toggle>("Late/Switch").Value);
        game.Play("run 3", "wait Shape/Wide 0", "gone Shape/Narrow 0");

        Assert.Equal(new Vector2(720), At<Sprite>("Tall").Size);
        Assert.Equal(new Vector2(160, 48), At<TouchBox>("Touch/Area").BoxSize);
        Assert.Equal(60, Loop.Find("Anchored")!.Position.X);
        Assert.Equal(45, Loop.Find("Needle")!.Euler.Z, 0.5);
        Assert.Equal(30, Loop.Find("Follow/Window/Cells")!.Position.X);
        Assert.Equal(new Vector4(0, 0.25f, 1, 0.5f), At<Picture>("Crop/Strip").Part);
        Assert.True(At<Toggle>("Late/Switch").Value);
        Assert.True(At<Sprite>("Lamp").Color is { G: > 0.8f, R: < 0.4f });
        // Cards/Second lies lowest, Cards/First above it and the seal on top.
        Assert.Equal((1, 2, 3), (At<Sprite>("Cards/Second").Depth, At<Sprite>("Cards/First").Depth, At<Sprite>("Seal").Depth));
        At<OVUIDepthHelper>("Order/Cards").SetBaseDepth(20);
        // With a base of 20, the highest depth in use is 21.
        Assert.Equal(21, At<OVUILayer>("Order/Cards").CalculateLatestDepth());
    }

    private static void Widgets(HeadlessGame game)
    {
        game.Play("run 0.4");
        // After 0.4 seconds the fade must be under way, neither finished nor still to begin.
        Assert.InRange(At<Label>("Fade/Line").Color.A, 0.1f, 0.9f);
        // The counter climbs to 4812, so any number from 1 to 4811 shows that it is on its way.
        Assert.InRange(int.Parse(At<OVUIDigit>("Counter").Text, CultureInfo.InvariantCulture), 1, 4811);
        // One beat drives three widgets. If it is 0.25, the scale is 1.25, the green of the glow
        // 0.75 and the swing 20 degrees.
        var beat = Loop.Find("Swell")!.Scale.X - 1;
        Assert.InRange(beat, 0.05f, 1);
        Assert.Equal(beat, 1 - At<Sprite>("Beat/Glow").Color.G, 0.01);
        Assert.Equal(beat * 80, Loop.Find("Swing")!.Euler.Z, 0.5);

        game.Play("run 1", "expect Count/Percent \"100\"", "expect Thing0 \"x12,345\"", "gone Thing2 0", $"expect Time/Clock \"{UCTime.Now:yyyy-}\"");
        Assert.Equal(1, At<ProgressBar>("Copy").Value);
        Assert.Equal(("4812", "1,500", "sysicon_CASH_POINTS"), (At<OVUIDigit>("Counter").Text, At<OVUIDigit>("Asset/Amount").Text, At<Sprite>("Asset/Sign").Name));
        // These widgets pick by chance, so only membership in the possible results can be checked.
        Assert.Contains(At<Label>("Chance/Word").Text, (string[])["Bronze", "Silver", "Gold"]);
        Assert.Contains(At<Sprite>("Chance/Sign").Name, (string[])["gift", "crown"]);
        Assert.NotNull(At<Picture>("Chance/Photo").Texture);
        Assert.Equal(32, At<Sprite>("Tongue/Flag").Width);

        // The count is changed on the shown object itself. The label must follow, which the next
        // script checks.
        At<OVUIConsumableInfo>("Thing0").Consumable!.m_count = 7;
        foreach (var (button, sound) in ((string, string)[])[("Equip", "item-equip"), ("Send", "ui-click")])
        {
            var clip = Assets.Load<AudioClip>(new AssetName("program/sounds", sound))!;
            // The clip must be silent beforehand, so that the one sound counted afterwards comes
            // from this button.
            Assert.Equal(0, AudioMixer.Main.Count(clip));
            At<Button>("Signals/" + button).Invoke();
            Assert.Equal(1, AudioMixer.Main.Count(clip));
        }
        game.Play("expect Thing0 \"x7\"",
            "click Guides/Tell", "wait Notice", "gone Notice", "click Thing1", "wait Notice", "gone Notice",
            "click Tip0", "click Tip1", "expect Notice \"last tip\"", "gone Notice");
        Tooltip.Show("A hint");
        Assert.True(Tooltip.IsVisible);
        // A click on some other button must take the hint away.
        game.Play("click Signals/Send");
        Assert.False(Tooltip.IsVisible);
        foreach (var button in (string[])["Guides/Explain", "Aid/Help"])
            game.Play($"click {button}", "wait COMMON_GUIDE_DIALOG", "run 0.5", "key Escape", "gone COMMON_GUIDE_DIALOG");
    }

    private static void Lists(HeadlessGame game)
    {
        var items = PlayerManager.LocalPlayer!.Inventory.GetList();
        game.Play("run 1", "expect Owned \"Grade\"", "click Owned/Cores", "run 0.5");
        var cores = Loop.FindAll<OwnedItemElement>().Where(element => element.Node.IsActive).ToList();
        // Both sides are sorted, because the check is about which items are shown and not about
        // their order.
        Assert.Equal(items.Where(item => item.Reference!.Category == "CORE").Select(item => item.Id).Order(), cores.Select(core => core.GetElementId()).Order());
        // A row has 4 cards, so Item2 in ITEM1 is item 1 * 4 + 2 = 6 of the inventory.
        game.Play("click Thing_01", "expect Notice \"Item\"", "gone Notice", "click Thing_01/Drop", "gone Thing_01 1",
            "click Number_02", "expect Notice \"Button 3\"", "gone Notice",
            "click ITEM1/Cards/Item2", $"expect Notice \"{items[6].Reference!.Name}\"");

        // The list is scrolled in six turns with a pause after each, so that it can settle before
        // row 12 is looked up.
        for (var i = 0; i < 6; i++)
            game.Play("wheel -2", "run 0.4");
        // The first card of row 12 must hold the very object at index 48, not an equal one.
        Assert.Same(items[12 * 4], At<ItemInstanceInfo>("ITEM12/Cards/Item0").Instance);
    }

    /// <summary>The model must be at the staging point, on the layer of its own camera, and disappear with its dialog.</summary>
    private static void Model(HeadlessGame game, Action<Node> check)
    {
        game.Play("run 1");
        var mount = Loop.Find("Turntable/Mount")!;
        var model = Assert.Single(mount.Children);
        Assert.Equal((new Vector3(100, 0, 100), Layers.Index("Display")), (mount.WorldPosition, model.Layer));
        // The piece's own check comes before Escape, since the mount and the model no longer exist
        // after it.
        check(model);
        game.Play("key Escape", "run 1");
        Assert.False(mount.Alive());
    }
}
