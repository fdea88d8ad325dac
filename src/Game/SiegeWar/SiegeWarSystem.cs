using OVMod.Data;

namespace OVMod.SubSystem;

/// <summary>The state of the siege war.</summary>
public sealed partial class SiegeWarSystem : Base
{
    public static SiegeWarSystem? Instance => Manager.GetSystem<SiegeWarSystem>();

    /// <summary>Fetches what the player's ships do in the war; calls back after a successful answer.</summary>
    public void SiegeWarShipList(Action<bool>? callback) => NotBuilt.Yet();

    /// <summary>A point of a war's map, once that map has been built.</summary>
    public SiegewarPoint? GetTileInfo(uint siegewarId, uint pointId) => NotBuilt.Yet<SiegewarPoint?>(null);
}
