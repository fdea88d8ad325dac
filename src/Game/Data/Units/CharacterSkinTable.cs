namespace OVMod.Data;

/// <summary>A skin that a unit can wear: its price, colour and stat bonus.</summary>
public sealed class CharacterSkin : Row
{
    public override string? Key => Id;

    public string Id { get; private set; } = "";
    /// <summary>The models that can wear it: the name of a unit's model without its last two characters.</summary>
    public string Group { get; private set; } = "";
    public int Index { get; private set; }
    /// <summary>True for a model's first skin, which shows the model's own colours.</summary>
    public bool IsOwnColours => Index == 0;

    public EPOINT_TYPE PaymentType { get; private set; } = EPOINT_TYPE.UNKNOWN;
    public int PaymentValue { get; private set; }
    public Color Color { get; private set; }
    public Stats.Collection? StatColletion { get; private set; }

    public override bool Load(Query row)
    {
        Id = row.String("_ID");
        if (Id.Length == 0)
            return false;
        Group = row.String("_GROUP");
        Index = row.Int("_INDEX");
        PaymentType = row.Enum("_PAYMENT_TYPE", EPOINT_TYPE.UNKNOWN);
        PaymentValue = row.Int("_PAYMENT_VALUE");
        Color = Utils.HexToColor(row.String("_COLOR"));
        StatColletion = CharacterSkinStatTable.Instance.Find(Id)?.StatCollection;
        return true;
    }
}

public sealed class CharacterSkinTable : GenericTable<CharacterSkinTable, CharacterSkin>
{
    public override string KeyField => "_ID";

    /// <summary>The skins for a unit's model name.</summary>
    public List<CharacterSkin> FindList(string groupName)
    {
        if (groupName.Length < 2)
            return [];
        var skins = All("_GROUP = ?1 ORDER BY _ID", groupName[..^2]);
        skins.RemoveAll(skin => skin.Id.Length == 0);
        return skins;
    }
}

public sealed class CharacterSkinStat : Row
{
    public override string? Key => Id;

    public string Id { get; private set; } = "";
    public Stats.Collection StatCollection { get; } = new();

    public override bool Load(Query row)
    {
        Id = row.String("_ID");
        return Id.Length > 0 && StatCollection.Load(row);
    }
}

public sealed class CharacterSkinStatTable : GenericTable<CharacterSkinStatTable, CharacterSkinStat>
{
    public override string KeyField => "_ID";
}
