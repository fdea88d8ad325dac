/*
 * Keeps the ids of the collected decals without duplicates, in the order they were added, and
 * looks up their table entries when the list is requested.
 */
using OVMod.Data;
using OVMod.UI;

namespace OVMod.SubSystem;

/// <summary>The decals that the player has collected.</summary>
public sealed class DecalColletionSystem : CollectionSystem
{
    private readonly OrderedDictionary<string, bool> m_decalTable = [];

    public override bool Initialize(Action? callback, Action? failed = null)
    {
        Reset();
        ServerCall.Load((http, answer) => http.ReqDecalCollection(answer), callback, failed, refusalText: null);
        return true;
    }

    public override void Reset() => m_decalTable.Clear();

    public void Add(List<DECAL_INFO> decalList)
    {
        foreach (var decal in decalList)
            m_decalTable.TryAdd(decal.RefId, true);
    }

    /// <summary>
    /// Ids that DecalTable does not know are dropped, so the list can be shorter than the
    /// collection.
    /// </summary>
    public List<Decal> GetList() => [.. m_decalTable.Keys.Select(DecalTable.Instance.Find).OfType<Decal>()];
}
