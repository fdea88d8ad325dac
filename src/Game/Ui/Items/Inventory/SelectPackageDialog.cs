/*
 * Shows the articles a package offers and requests the one the player picks. SetItem must run
 * first: it stores the package, looks up its choices and lays out the grid, whose rows
 * OnInitializeItem fills. A click runs OnSelectItem, which changes the large card through
 * SetSelectedArticle. OnPackageItemUse then sends the stored package and article.
 */
using HttpRecvData;
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Opens a package from which the player takes one article.</summary>
public sealed class SelectPackageDialog : Dialog
{
    private ItemInstanceInfo? m_sourceItemInfo;
    private OVUIWrapContent? m_wrapContent;
    private int m_slotCount = 1;

    /// <summary>Off once no such package is left.</summary>
    private Button? m_executeButton;

    /// <summary>A large card of the chosen article.</summary>
    private ArticleInfo? m_articleInfo;
    private IReadOnlyList<PackageSelection.Element> m_articlePackList = [];
    private Article? m_focusedArticle;
    private Instance.Item? m_item;

    public void SetItem(Instance.Item packageItem)
    {
        m_item = packageItem;
        ShowSource();
        m_articlePackList = PackageSelectionTable.Instance.FindPack(packageItem.Reference?.Implement ?? "")?.ResultList ?? [];
        UpdateList();
        SetSelectedArticle(m_articlePackList.Count > 0 ? ArticleTable.Instance.Find(m_articlePackList[0].Article) : null);
        // The article shown at first was chosen by the code, so the key stays off until
        // OnSelectItem records a click.
        m_executeButton.AllowKey(false);
    }

    /// <summary>
    /// Rounds up so that a part-filled last row counts: 7 articles at 3 to a row give (7 + 3 - 1) /
    /// 3 = 3 rows, and no articles give 0. m_slotCount must stay above 0.
    /// </summary>
    public void UpdateList() => m_wrapContent.OrNull()?.Show((m_articlePackList.Count + m_slotCount - 1) / m_slotCount, OnInitializeItem);

    public void SetSelectedArticle(Article? article)
    {
        m_focusedArticle = article;
        m_wrapContent.OrNull()?.Refresh();
        m_articleInfo.Reveal(article is not null);
        // First throws if the article is not in m_articlePackList, so callers must pass one of the
        // choices or null.
        if (article is not null)
            m_articleInfo.OrNull()?.SetArticle(article, m_articlePackList.First(choice => choice.Article == article.Id).Count);
    }

    public bool IsSelected(Article article) => m_focusedArticle?.Id == article.Id;

    public void OnSelectItem()
    {
        if (Button.Current?.Node.Get<ArticleInfo>()?.Article is not { } article)
            return;
        SetSelectedArticle(article);
        m_executeButton.AllowKey(true);
    }

    /// <summary>Takes the chosen article. The dialog stays open, for another such package.</summary>
    public void OnPackageItemUse()
    {
        if (m_item is not { } item || m_focusedArticle is not { } article)
            return;
        ServerCall.Send<SAssetRecv>((http, answer) => http.ReqItemPackage_Select(item, article.Id, answer), result =>
        {
            // Runs again on the answer, so the button follows the Count that m_item has by then.
            ShowSource();
            Prompt.ShowReward("USE_RESULT", result);
        });
    }

    private void ShowSource()
    {
        m_sourceItemInfo.OrNull()?.SetItem(m_item);
        m_executeButton.Allow(m_item is { Count: > 0 });
    }

    private void OnInitializeItem(Node row, int number)
    {
        // At 3 to a row, row 2 starts at index 6; of 7 articles its first cell shows the last and
        // the other two are hidden.
        var index = number * m_slotCount;
        foreach (var cell in row.GetAllBelow<ArticleInfo>(inactiveToo: true))
        {
            cell.Node.SetActive(index < m_articlePackList.Count);
            if (index < m_articlePackList.Count)
                cell.SetArticle(m_articlePackList[index].Article, m_articlePackList[index].Count, IsSelected);
            index++;
        }
    }
}
