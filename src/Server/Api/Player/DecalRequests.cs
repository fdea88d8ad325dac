/*
 * Stores a player's decals, which Delivery fills without duplicates, and sends the whole list on
 * request.
 */
namespace OVMod.Server.Api.Player;

[Stored("DecalState")]
public sealed class DecalState
{
    public List<DECAL_INFO> All = [];
}

public static class DecalRequests
{
    [Request<ANS_DECALCOLLECTION>(EHttpVer.POST, HttpNetworkManager.Cmd_Decall)]
    public static byte[] List(Call call) => Answer.Of(default(ANS_DECALCOLLECTION), call.My<DecalState>().All);
}
