/*
 * Checks the pieces about the war between realms: tech dialogs, the board, the siege lists, the
 * lines between points and the plain display in play. Some of these pieces need more time after
 * opening, so their checks first wait for a scene, a ship list or a running play, and read the
 * objects only then. The board's check notes positions and counts before it changes anything and
 * compares them after a run.
 */
using OVMod.Engine;
using OVMod.Engine.Rendering;
using OVMod.Engine.Ui;
using OVMod.Entity.Tile;
using OVMod.SubSystem;
using OVMod.UI;
using OVMod.UI.RvR;

namespace OVMod.Tests.Game.Gallery;

public sealed class WarChecks : IShelfChecks
{
    public Dictionary<string, PieceCheck> Checks => new()
    {
        ["realm-warp-gate"] = (game, _) => game.Play("click RVR_WARPGATE_DIALOG/Tech", "expect REALM_TECH_INFO_DIALOG \"Better Charts\""),
        ["realm-protection-field"] = (game, _) => game.Play("click RVR_PROTECTION_FIELD_DIALOG/Tech", "expect REALM_TECH_INFO_DIALOG \"Bright Powder\""),
        ["realm-board-marks"] = (game, holder) =>
        {
            game.Play("expect Marks/Pointed \"First Harbour\"", "run 0.2");
            var (ship, figure) = (Assert.Single(Loop.FindAll<Carrier>()), RvRPlanarFigure.Instance!);
            // Both are noted before the figure is changed, for the comparison after the run.
            var (place, cells) = (ship.Node.Position, Loop.FindAll<Area>().Count);
            // The expected X is 100 times the square root of 3, compared to two decimals.
            Assert.Equal(173.205f, figure.InstantiateSpaceObject(ship.Hull, 1, 0)!.Position.X, 2);
            figure.ClearArea();
            game.Play("run 2");
            Assert.NotEqual(place, ship.Node.Position);
            // The clearing must take away exactly 18 areas; they are counted after the run.
            Assert.Equal(cells - 18, Loop.FindAll<Area>().Count);
            Assert.True(holder.GetBelow<TeamIndicator>(true)!.IsValid);
            Assert.Equal(20, holder.GetBelow<Floater>(true)!.Offset.Y);
            // With true, the search also finds nodes that are switched off, which this one has to
            // be.
            Assert.False(figure.Node.GetBelow<FocusedIndicator>(true)!.Node.ActiveSelf);
        },
        ["siege-lists"] = (game, holder) =>
        {
            // The list of ships is null at first, so it is awaited before it is read.
            Assert.True(HeadlessGame.Until(() => SiegeWarSystem.Instance!.GetOtherPlayerShip(1) is not null));
            game.Play("run 0.2");
            var ships = SiegeWarSystem.Instance!.GetOtherPlayerShip(1)!;
            // The label has one line for each ship, in the order of the list. The empty piece
            // after a last line break is dropped.
            Assert.Equal(ships.Select(ship => $"{ship.szRefId} {ship.CurPoint} - {ship.DstPoint}"), holder.GetBelow<Label>(true)!.Text.Split('\n', StringSplitOptions.RemoveEmptyEntries));
            var crew = Loop.FindFirst<SelectUnitListElement>()!.Node.GetAllBelow<CharInstanceInfo>();
            // The row must show the first three units of the inventory, in the same order.
            Assert.Equal(PlayerManager.LocalPlayer!.CharacterInventory.GetList().Take(3), crew.Select(card => card.Instance));
        },
        ["realm-point-lines"] = (game, _) =>
        {
            Assert.True(HeadlessGame.Until(() => Loop.FindFirst<OVRealmScene>() is not null));
            game.Play("run 0.2");
            Assert.IsType<OVRealmScene>(OVMod.Scene.Scene.CurInstance);
            var lines = Loop.FindFirst<OVRealmPointManager>()!.Node.GetAllBelow<LineView>();
            // Three lines are drawn, and the first one's second point is at X 60.
            Assert.Equal((3, 60f), (lines.Count, lines[0].Points[1].X));
            var shield = Loop.FindFirst<ProtectionField>()!;
            // The range is hidden until the field has the focus.
            Assert.False(shield.m_rangeTransform!.ActiveSelf);
            shield.SetFocus(true);
            Assert.True(shield.m_rangeTransform.ActiveSelf);
        },
        ["realm-plain-hud"] = (game, _) =>
        {
            Assert.True(HeadlessGame.Until(() => OVMod.Scene.Play.Instance is { IsPlaying: true }));
            game.Play("run 3");
            Assert.NotNull(Loop.FindFirst<RvRPlayHud>());
            var unit = OVMod.Scene.Play.Instance!.Participant!.GetActivatedCharacterEntity()!.Node;
            // The unit's place before the key is pressed; it has to be more than 1 away from it
            // afterwards.
            var start = unit.WorldPosition;
            game.Play("key W 1");
            Assert.True((unit.WorldPosition - start).Length() > 1);
        },
    };
}
