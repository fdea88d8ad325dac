namespace OVMod.Instance;

/// <summary>An opponent or another participant of a battle.</summary>
public class RemotePlayer : Player
{
    public override void Initialize(SPlayerInfo? Info)
    {
        TeamTable?.Prepare(null);
        base.Initialize(Info);
    }

    public virtual void InitializeForBot(string name)
    {
        Id = "";
        Name = name;
    }

    /// <summary>Gives the player an item of a kind and returns its id.</summary>
    public string? MakeItemInstance(string? refId, int index)
    {
        if (string.IsNullOrEmpty(refId))
            return null;
        var item = new Item(refId, index.ToString(System.Globalization.CultureInfo.InvariantCulture));
        Inventory.Add(item);
        return item.Id;
    }

    public bool MakeShip(Data.Ship? shipReference)
    {
        RvRShip = shipReference is null ? null : Ship.Create(shipReference);
        RvRShip?.Initialize(this);
        return RvRShip is not null;
    }
}
