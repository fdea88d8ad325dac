namespace OVMod.Instance;

/// <summary>Keeps on this device which units and items the player has not looked at yet, so that their marks outlast a restart.</summary>
internal sealed class UnseenThings(LocalPlayer player)
{
    private const string Key = "UNSEEN_THINGS";

    private readonly HashSet<string> m_ids = new(StringComparer.Ordinal);
    private int m_saved;

    private IEnumerable<Asset> Things => player.Inventory.GetList().Cast<Asset>().Concat(player.CharacterInventory.GetList());

    private int Sum => player.Inventory.SumOfNew() ^ player.CharacterInventory.SumOfNew();

    /// <summary>Marks what was new before the restart.</summary>
    public void Restore()
    {
        var unseen = Prefs.GetString(Prefs.Type.Player, Key).Split(',');
        foreach (var thing in Things)
            if (thing.IsNew = unseen.Contains(thing.Id))
                m_ids.Add(thing.Id);
        m_saved = Sum;
    }

    /// <summary>Saves the marks if they have changed. During the first lesson the player has other things, but keeps the marks of his own.</summary>
    public void Save()
    {
        if (Sum is var sum && sum == m_saved)
            return;
        m_saved = sum;
        foreach (var thing in Things)
            if (thing.IsNew)
                m_ids.Add(thing.Id);
            else
                m_ids.Remove(thing.Id);
        Prefs.SetString(Prefs.Type.Player, Key, string.Join(',', m_ids));
    }
}
