/*
 * Places a unit just inside and then just outside the rim of a foe's floor mark, and compares
 * whether it is struck. Near is the distance from the rim in metres, so a mark may differ from its
 * blow by less than that on either side.
 */
using OVMod.Engine;
using OVMod.Engine.Rendering;
using OVMod.Entity;

namespace OVMod.Tests.Game.Battle.Units;

/// <summary>The marks on the floor keep their word: whoever stands on one is struck when it is full, and nobody beside it.</summary>
public sealed class MarkTests
{
    private const float Near = 0.15f;

    [Theory]
    [InlineData("npc-mortar", false)] // a bomb
    [InlineData("npc-bomber", false)]
    [InlineData("npc-brute", false)]
    [InlineData("boss-organist", false)] // a wide ring
    [InlineData("npc-sniper", true)]
    [InlineData("boss-gatekeeper", true)] // a wave
    public void A_mark_is_as_large_as_its_blow(string id, bool isLane)
    {
        foreach (var offset in (float[])[-Near, Near])
        {
            using var field = new Battlefield();
            var unit = field.Add("unit-shrikeG1", Vector3.Zero, control: ControlType.MANUAL);
            unit.IsSimulating = true;
            var foe = Battlefield.AddNpc(id, new(0, 0, 7));
            DangerView? mark = null;
            // A Length above 0 tells a lane from a round mark, so marks of the other kind are
            // passed over.
            Assert.True(Battlefield.Run(60, () => (mark = Loop.FindAll<DangerView>().Find(view => view.Node.IsActive && view.Length > 0 == isLane)) is not null), "no mark");
            Battlefield.Run(0.3f); // what was fired before has landed

            var (node, hits, left) = (mark!.Node, 0, mark.Left);
            unit.OnHitCallback += _ =>
            {
                hits++;
                left = mark.Left;
            };
            // Size is measured from the middle: half the width of a lane, the radius of a round
            // mark.
            var place = node.WorldPosition + (isLane ? node.Forward * 4 + node.Right * (mark.Size + offset) : new Vector3(mark.Size + offset, 0, 0));
            Battlefield.Run(mark.Left + (isLane ? 1 : 0.3f), () =>
            {
                // Set again each time, so that neither a push nor a step carries the unit across
                // the rim.
                unit.SetPosition(place);
                foe.Target = null;
                return hits > 0;
            });
            Assert.True(hits > 0 == offset < 0, $"{(offset < 0 ? "missed on" : "struck beside")} a mark of {mark.Size} m");
            if (hits > 0)
                Assert.InRange(left, isLane ? -0.8f : -0.12f, 0.1f);
        }
    }
}
