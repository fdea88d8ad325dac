/*
 * Takes a text snapshot of what the local player owns, lets the client load the player again from
 * the server, takes a second snapshot and compares the two. Lines turns the state behind
 * PlayerManager.LocalPlayer into readable lines, with Describe for each unit, so a mismatch shows
 * up as the lines that differ. A player must be logged in before MustAgree is called.
 */
using OVMod.Instance;
using OVMod.Network;

namespace OVMod.Tests.Support;

/// <summary>Lists everything that a player owns, as the client knows it and as the server sends it.</summary>
public static class AccountAudit
{
    /// <summary>Fails if the client's state differs from what the server sends.</summary>
    public static void MustAgree(HttpNetworkManager http, string after)
    {
        // Must be taken before the request, because its answer refreshes the player that Lines
        // reads.
        var believed = Lines();
        GameClient.Succeed(http.ReqPlayerInfo);
        var true_ = Lines();
        // The check covers the order and number of lines. The message leaves out lines that both
        // sides have.
        Assert.True(believed.SequenceEqual(true_), $"After {after}:\ngame   {string.Join("\n       ", believed.Except(true_))}\nserver {string.Join("\n       ", true_.Except(believed))}");
    }

    private static List<string> Lines()
    {
        var player = PlayerManager.LocalPlayer!;
        List<string> lines = [$"{player.Name} level {player.Level} exp {player.Exp}, room {player.ItemInvenSize} {player.CharInvenSize}"];
        foreach (var type in Enum.GetValues<Common.EPOINT_TYPE>())
            lines.Add($"{type} {player.GetAsset(type)}");
        // The charge is rounded down, so 3.2 and 3.9 both print 3, and a little recharging between
        // the snapshots is no difference.
        foreach (var type in Enum.GetValues<Common.ETICKET_TYPE>())
            if (player.GetTicketCharger(type) is { } ticket)
                lines.Add($"{type} {MathF.Floor(ticket.Current)} of {ticket.Max}");
        lines.AddRange(player.Inventory.GetList().Select(item =>
            $"item {item.Id} {item.RefId} x{item.Count} +{item.Upgrade} {item.UpgradeRefId} kind {item.BaseStatKey}, on {item.Wearer?.Id}").Order(StringComparer.Ordinal));
        lines.AddRange(player.CharacterInventory.GetList().Select(Describe).Order(StringComparer.Ordinal));
        for (var i = 0; i < 5; i++)
            if (player.TeamTable!.Find(i) is { } team)
                lines.Add($"team {i} {team.Name}: {team.GetMemberId(0)} {team.GetMemberId(1)} {team.GetMemberId(2)}{(player.GetActiveTeam() == i ? ", active" : "")}");
        lines.AddRange(player.ShipInventory.GetList().Select(ship => $"ship {ship.Id} +{ship.Upgrade} to {ship.UpgradeTarget}"));
        lines.Add($"builds {player.ShipBuildTarget}");
        return lines;
    }

    /// <summary>
    /// Empty slots are left out, so a slot with an empty id equals a slot that is not in the table.
    /// </summary>
    private static string Describe(Character unit) =>
        $"unit {unit.Id} {unit.RefId} level {unit.Level} exp {unit.Exp} +{unit.Upgrade} {unit.UpgradeRefId} in {unit.Skin?.Id} {unit.Decal?.Id}, "
        + $"makes {unit.GearBodyType} {unit.GearArmsType} {unit.GearLegsType}, durability {MathF.Round(unit.DurabilityCharger.Current)}, "
        + string.Join(" ", unit.EquipItemTable.Where(e => e.Value.Length > 0).Select(e => $"{e.Key}={e.Value}").Order(StringComparer.Ordinal));
}
