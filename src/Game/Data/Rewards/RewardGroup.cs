/*
 * Holds the rewards of one group and turns them into articles or article ids. RewardTable fills it
 * through Add, which keeps pattern numbers unique. The item lists are filtered from
 * GetArticleList, while the unit lists come from a separate loop that passes over currencies
 * before it looks up an article.
 */
namespace OVMod.Data;

/// <summary>The rewards that one draw chooses from.</summary>
public sealed class RewardGroup(string id)
{
    private readonly List<Reward> m_rewardTable = [];

    public string Id { get; } = id;

    /// <summary>Adds a reward, unless the group has one with its pattern number.</summary>
    public void Add(Reward reward)
    {
        // The first reward with a pattern number wins; a later one is logged and dropped.
        if (Find(reward.Pattern) is null)
            m_rewardTable.Add(reward);
        else
            Logger.Error($"ALREAY EXIST ELEMENT - GROUP: {Id}, ID: {reward.Pattern}");
    }

    public Reward? Find(int pattern) => m_rewardTable.Find(reward => reward.Pattern == pattern);

    /// <summary>
    /// This is the group's own list and not a copy, so rewards added later show up in it.
    /// </summary>
    public IReadOnlyList<Reward> GetList() => m_rewardTable;

    public List<Article> GetArticleList()
    {
        var articles = new List<Article>(m_rewardTable.Count);
        foreach (var reward in m_rewardTable)
        {
            // Types without an article are logged and left out, so the result can be shorter than
            // the group.
            if (ArticleTable.Instance.Find(reward.RewardType) is { } article)
                articles.Add(article);
            else
                Logger.Error("INVALID REWARD TYPE - TYPE: " + reward.RewardType);
        }
        return articles;
    }

    public List<Article> GetItemArticleList() => GetArticleList().FindAll(article => article.IsItem);

    public List<string> GetItemList() => GetItemArticleList().ConvertAll(article => article.Id);

    public List<Article> GetCharacterArticleList()
    {
        var articles = new List<Article>();
        // Unlike GetArticleList, this loop passes over types without an article and logs nothing.
        foreach (var reward in m_rewardTable)
            if (!IsCurrency(reward.RewardType) && ArticleTable.Instance.Find(reward.RewardType) is { IsCharacter: true } article)
                articles.Add(article);
        return articles;
    }

    public List<string> GetCharacterList() => GetCharacterArticleList().ConvertAll(article => article.Id);

    private static bool IsCurrency(string type) => Configure.IS_GAME_POINTS(type) || Configure.IS_CASH_POINTS(type)
        || Configure.IS_FRIENDSHIP_POINTS(type) || Configure.IS_ENERGY_POINTS(type);
}
