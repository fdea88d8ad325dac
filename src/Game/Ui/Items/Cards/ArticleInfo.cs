/*
 * Shows an article by passing the part that its type calls for to the methods of the base class.
 * The SetArticle that takes an id looks the article up first and then calls the other. Both take
 * an optional callback, which IsChecked and UpdateSelection ask whether the article is selected.
 */
using OVMod.Data;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>A cell that shows an article: what a reward, a mail or a package gives.</summary>
public class ArticleInfo : AssetInfo
{
    public delegate bool isSelectedArticle(Article article);

    public isSelectedArticle? IsSelectedArticle;

    public Article? Article { get; set; }

    public void SetArticle(string id, uint value, isSelectedArticle? checkCallback = null)
    {
        var article = ArticleTable.Instance.Find(id);
        if (article is null)
            Logger.Error("Invalid article info - id: " + id);
        // An unknown id arrives as null: Article is cleared and the rest of the cell stays as it
        // was.
        SetArticle(article, value, checkCallback);
    }

    public void SetArticle(Article? article, uint value, isSelectedArticle? checkCallback = null)
    {
        Article = article;
        if (article is null)
            return;
        switch (article.Type)
        {
            case EARTICLE_TYPE.ITEM:
                SetAsset(article.Item, value);
                break;
            case EARTICLE_TYPE.CHAR:
                SetAsset(article.Character, value);
                break;
            case EARTICLE_TYPE.ASST:
                // The amount is inside the Money, so the count is 1.
                SetAsset(new Money(article.Id, value), 1, null);
                break;
            case EARTICLE_TYPE.TICK:
                SetTicket(article.Ticket, value);
                break;
            case EARTICLE_TYPE.DECAL:
                SetAsset(article.Decal, value);
                break;
            default:
                ShowPlain("ITEM", article.Icon);
                UpdateCount(value, false);
                ShowText(article.Name, article.Desc);
                break;
        }
        // Stored before UpdateSelection, which reads it.
        IsSelectedArticle = checkCallback;
        UpdateSelection();
    }

    public override bool IsChecked() => base.IsChecked() || Article is not null && IsSelectedArticle?.Invoke(Article) == true;

    /// <summary>
    /// The base goes first, and the callback sets the mark only if the base returns false. The
    /// result is false if neither applied.
    /// </summary>
    public override bool UpdateSelection()
    {
        if (base.UpdateSelection())
            return true;
        if (!m_selectedMark.Alive() || IsSelectedArticle is null)
            return false;
        m_selectedMark.SetActive(Article is not null && IsSelectedArticle(Article));
        return true;
    }
}
