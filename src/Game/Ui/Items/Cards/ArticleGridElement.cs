/*
 * Initialize hides the cells and starts again at the first; each Add then shows the next cell with
 * one article.
 */
namespace OVMod.UI;

/// <summary>A row of articles, filled from the left.</summary>
public class ArticleGridElement : Component
{
    private ArticleInfo[] m_articleInfoArray = [];
    private int m_count;

    public bool IsAvailableSlot => m_count < m_articleInfoArray.Length;

    public void Initialize()
    {
        m_count = 0;
        foreach (var cell in m_articleInfoArray)
            cell.Node.SetActive(false);
    }

    public void Add(Data.Article article)
    {
        // A full row ignores the article; IsAvailableSlot tells beforehand.
        if (!IsAvailableSlot)
            return;
        var cell = m_articleInfoArray[m_count++];
        cell.Node.SetActive(true);
        cell.SetArticle(article, 1);
    }
}
