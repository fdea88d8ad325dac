using System.Globalization;

namespace OVMod.Data;

/// <summary>A siege war: one tile map with planets and stations to fight for.</summary>
public sealed class Siegewar : Row
{
    private string m_name = "";

    public override string? Key => Id.ToString(CultureInfo.InvariantCulture);

    public uint Id { get; private set; }
    public string Name => TextTable.Localization(m_name);
    /// <summary>How many battleships a player may bring.</summary>
    public uint ShipCount { get; private set; }
    public uint TileMapId { get; private set; }

    public override bool Load(Query row)
    {
        Id = row.UInt("ID");
        m_name = row.String("NAME");
        ShipCount = row.UInt("SHIP_COUNT");
        TileMapId = row.UInt("TILE_MAP_ID");
        return true;
    }
}

public sealed class SiegewarTable : GenericTable<SiegewarTable, Siegewar>
{
    public override string KeyField => "ID";
}

/// <summary>A planet or station of a siege war.</summary>
public sealed class SiegewarPoint : Row
{
    private string m_name = "";

    public uint Id { get; private set; }
    public uint SiegewarId { get; private set; }
    /// <summary>Its number on the war's tile map.</summary>
    public uint TileId { get; private set; }
    public uint Grade { get; private set; }
    public string Type { get; private set; } = "";
    public string Name => TextTable.Localization(m_name);
    public string Reward_Win { get; private set; } = "";
    public string Reward_Lose { get; private set; } = "";

    public bool IsPlanet => Type == "PLANET";
    public bool IsStation => Type == "STATION";

    public List<Article> GetRewardList_Win() => [.. SiegewarRewardTable.Instance.GetList(Reward_Win)
        .Select(reward => ArticleTable.Instance.Find(reward.ArticleId)).OfType<Article>()];

    public override bool Load(Query row)
    {
        Id = row.UInt("ID");
        SiegewarId = row.UInt("SIEGEWAR_ID");
        TileId = row.UInt("TILE_ID");
        Grade = row.UInt("GRADE");
        Type = row.String("TYPE");
        m_name = row.String("Name");
        Reward_Win = row.String("REWARD_WIN");
        Reward_Lose = row.String("REWARD_LOSE");
        return true;
    }
}

public sealed class SiegewarPointTable : GenericTable<SiegewarPointTable, SiegewarPoint>
{
    public override string KeyField => "ID";

    public List<SiegewarPoint> GetList(uint siegewarId) => All("SIEGEWAR_ID = ?1", siegewarId);

    public SiegewarPoint? Find(uint siegewarId, uint tileId) => First("SIEGEWAR_ID = ?1 AND TILE_ID = ?2", siegewarId, tileId);
}

/// <summary>An article of a reward group.</summary>
public sealed class SiegewarReward : Row
{
    public string Id { get; private set; } = "";
    public string ArticleId { get; private set; } = "";

    public override bool Load(Query row)
    {
        Id = row.String("ID");
        ArticleId = row.String("ARTICLE");
        return true;
    }
}

public sealed class SiegewarRewardTable : GenericTable<SiegewarRewardTable, SiegewarReward>
{
    public override string KeyField => "ID";

    /// <summary>The rewards of a group. Unlike in other tables, the argument is the group's id and not a condition.</summary>
    public override List<SiegewarReward> GetList(string? id = null) => All("ID = ?1", id ?? "");
}

/// <summary>The reward for a range of ranks in a siege-war ranking.</summary>
public sealed class SiegewarRankingReward : Row
{
    public uint Min { get; private set; }
    public uint Max { get; private set; }
    /// <summary>The kind of ranking, an <see cref="EPOINT_RANK_TYPE"/>.</summary>
    public uint Type { get; private set; }
    public uint Amount { get; private set; }
    public string Article { get; private set; } = "";

    public Article? GetReward() => ArticleTable.Instance.Find(Article);

    public override bool Load(Query row)
    {
        Min = row.UInt("MIN");
        Max = row.UInt("MAX");
        Type = row.UInt("TYPE");
        Amount = row.UInt("AMOUNT");
        Article = row.String("ARTICLE");
        return true;
    }
}

public sealed class SiegewarRankingRewardTable : GenericTable<SiegewarRankingRewardTable, SiegewarRankingReward>
{
    public override string KeyField => "";

    public List<SiegewarRankingReward> GetList(uint type) => All("TYPE = ?1", type);
}
