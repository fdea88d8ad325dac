/*
 * Gives prices and rewards of different kinds one common form. Type decides what Id refers to: a
 * row of the character, item or decal table, a ticket type, or a currency known to Configure. Load
 * stores only the article's own columns; the properties follow Id into the other tables when they
 * are read, and give null for an article of another type.
 */
namespace OVMod.Data;

/// <summary>Anything that can be a price or a reward: a currency, a ticket, an item, a unit, a package or a decal.</summary>
public sealed class Article : Row
{
    private string m_nameTag = "";
    /// <summary>
    /// Null until Name is first read. An empty name is kept too, since only null makes Name call
    /// MakeName again.
    /// </summary>
    private string? m_storedName;

    public override string? Key => Id;

    public string Id { get; private set; } = "";
    public EARTICLE_TYPE Type { get; private set; } = EARTICLE_TYPE.UNKNOWN_ARTICLE;
    public string Icon { get; private set; } = "";

    public bool IsAsset => Type == EARTICLE_TYPE.ASST;
    public bool IsTicket => Type == EARTICLE_TYPE.TICK;
    public bool IsItem => Type == EARTICLE_TYPE.ITEM;
    public bool IsCharacter => Type == EARTICLE_TYPE.CHAR;
    public bool IsDecal => Type == EARTICLE_TYPE.DECAL;
    public bool IsPack => Type is EARTICLE_TYPE.GACH or EARTICLE_TYPE.PACK;
    /// <summary>
    /// A package counts both as an item type and as a character type, so the two do not exclude
    /// each other. Item and Character are still null for it.
    /// </summary>
    public bool IsItemType => IsItem || IsPack;
    public bool IsCharacterType => IsCharacter || IsPack;

    public bool IsGamePoint => IsAsset && Configure.IS_GAME_POINTS(Id);
    public bool IsCashPoint => IsAsset && Configure.IS_CASH_POINTS(Id);
    public bool IsFriendshipPoint => IsAsset && Configure.IS_FRIENDSHIP_POINTS(Id);

    public Character? Character => IsCharacter ? CharacterTable.Instance.Find(Id) : null;
    public Item? Item => IsItem ? ItemTable.Instance.Find(Id) : null;
    public Decal? Decal => IsDecal ? DecalTable.Instance.Find(Id) : null;
    /// <summary>
    /// The Id of a ticket must be readable as an ETICKET_TYPE, because Enum.Parse throws otherwise.
    /// </summary>
    public ETICKET_TYPE Ticket => IsTicket ? Enum.Parse<ETICKET_TYPE>(Id) : ETICKET_TYPE.UNKNOWN_TICKET;

    public string Name => m_storedName ??= MakeName();
    public string Desc => TextTable.Localization("ARTICLEDESC_" + Id);

    /// <summary>The article's name with an amount, as mails and notices write it.</summary>
    public static string BuildString(Article article, long value) => article.Type switch
    {
        EARTICLE_TYPE.ASST => Utils.Format("{0} [FFFF00]{1:n0}[FFFFFF]", article.Name, value),
        EARTICLE_TYPE.ITEM or EARTICLE_TYPE.DECAL =>
            Utils.Format("{0} [C3C3C3]x[FFFFFF][FFFF00]{1:n0}[FFFFFF]", article.Name, value),
        EARTICLE_TYPE.UNKNOWN_ARTICLE => "",
        _ => article.Name,
    };

    /// <summary>The name to show with the icon and its group; all null when the item or unit does not exist.</summary>
    public string? GetDisplayInfo(out string? iconGroupName, out string? iconName)
    {
        (iconGroupName, iconName, var name) = Type switch
        {
            EARTICLE_TYPE.ASST or EARTICLE_TYPE.TICK => ("COMMON", Icon, TextTable.Localization(Id)),
            EARTICLE_TYPE.ITEM => (Item?.Category, Item?.Icon, Item?.Name),
            EARTICLE_TYPE.CHAR => (Character is null ? null : "CHARACTER", Character?.Implement, Character?.Name),
            _ => ("ITEM", Icon, Name),
        };
        // Currencies and tickets are named here by the text of their Id, even if they have a name
        // tag, which Name would prefer. Decals and packages take the last case, with their own
        // icon and Name.
        return name;
    }

    public override bool Load(Query row)
    {
        Id = row.String("_ID");
        Type = row.Enum("_TYPE", EARTICLE_TYPE.UNKNOWN_ARTICLE);
        Icon = row.String("_ICON");
        m_nameTag = row.String("_NAMETAG");
        return true;
    }

    private string MakeName()
    {
        if (m_nameTag.Length > 0)
            return TextTable.Localization(m_nameTag);
        // Without a name tag the name comes from what Id refers to, or is empty if that row does
        // not exist. Packages have no such source and become "UNKNOWN".
        return Type switch
        {
            EARTICLE_TYPE.ASST or EARTICLE_TYPE.TICK => TextTable.Localization(Id),
            EARTICLE_TYPE.ITEM => Item?.Name ?? "",
            EARTICLE_TYPE.CHAR => Character?.Name ?? "",
            EARTICLE_TYPE.DECAL => Decal?.Name ?? "",
            _ => "UNKNOWN",
        };
    }
}

public sealed class ArticleTable : GenericTable<ArticleTable, Article>
{
    public override string KeyField => "_ID";
}
