/*
 * Fills a scrolling table with rows of rewards, cloned from a hidden template row. SetRewards may
 * come before or after OnStart: before, it only stores the list and OnStart builds the rows;
 * after, it rebuilds them at once. Rebuild clears the table, lets AddArticleToList fill it and
 * resets the scroll position.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using Table = OVMod.Engine.Ui.Table;

namespace OVMod.UI;

/// <summary>The possible rewards of a battle, each shown once, in scrolling rows.</summary>
public class DeckRewardListPanel : Panel
{
    private ScrollView? m_scrollView;
    private Node? m_elementPrefab;
    private Table? m_table;
    /// <summary>
    /// Runs on through rebuilds: after ELEMENT_00 to ELEMENT_02, the next build begins with
    /// ELEMENT_03.
    /// </summary>
    private int m_refIndex;
    private IReadOnlyList<Article>? m_articleList;
    private bool m_initialized;

    public void SetRewards(IReadOnlyList<Article>? rewards)
    {
        m_articleList = rewards;
        if (m_initialized)
            Rebuild();
    }

    public Node? Add(Node template)
    {
        if (!m_table.Alive())
            return null;
        var row = template.Clone(m_table.Node, Utils.Format("ELEMENT_{0:00}", m_refIndex++));
        row.SetActive(true);
        return row;
    }

    public void AddArticleToList(Node template, IReadOnlyList<Article>? rewardList)
    {
        ArticleGridElement? row = null;
        foreach (var article in rewardList ?? [])
        {
            // A null row fails this pattern too, so the first article makes a row, as does one
            // that finds the last row full.
            if (row is not { IsAvailableSlot: true })
            {
                row = Add(template)?.Get<ArticleGridElement>();
                row?.Initialize();
            }
            row?.Add(article);
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_table ??= m_scrollView.OrNull()?.Node.GetBelow<Table>(true);
        m_elementPrefab.Reveal(false);
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_initialized = true;
        Rebuild();
    }

    private void Rebuild()
    {
        if (!m_table.Alive() || !m_elementPrefab.Alive())
            return;
        m_table.Node.DestroyChildren();
        AddArticleToList(m_elementPrefab, m_articleList);
        m_scrollView.OrNull()?.ResetPosition();
    }
}
