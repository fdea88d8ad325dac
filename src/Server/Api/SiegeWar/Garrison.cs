using OVMod.Data;
using OVMod.Server.Api.Player;
using OVMod.Server.Api.Social;

namespace OVMod.Server.Api.SiegeWar;

/// <summary>The defenders of a planet that no player or captain holds, from "content/server/siege-garrisons.txt".</summary>
public sealed record Garrison(uint Grade, uint Level, int Units, string Ship, uint From, uint To)
{
    public static readonly List<Garrison> All = ServerContent.Sheet("siege-garrisons.txt").ConvertAll(line =>
        new Garrison(line.Number("grade"), line.Number("level"), (int)line.Number("units"), line["ship"], line.Number("from"), line.Number("to")));

    public double Strength => Units * (Level + 5.0);

    public static Garrison Of(SiegewarPoint planet) => All.FindLast(garrison => garrison.Grade <= planet.Grade) ?? All[0];

    /// <summary>True when the server's captains of this level attack such a planet.</summary>
    public bool Draws(uint level) => From <= level && level <= To;

    /// <summary>The garrison's units and their equipment, which are always the same for a planet.</summary>
    public (List<SUnitInfo> Units, List<ITEM_INFO> Items) Muster(Call call, SiegewarPoint planet)
    {
        var (barracks, bag, random) = (new Barracks(), new Bag(), new Random((int)planet.Id));
        while (barracks.Units.Count < Units)
            Neighbour.Muster(call, barracks, bag, Level, random);
        return (Siege.Seat(barracks.Units.GetRange(0, Units), Ship), bag.Items);
    }
}
