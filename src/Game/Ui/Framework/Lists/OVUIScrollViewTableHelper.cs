/*
 * Stacks elements and headers in one Table; both come from the base class's Create and share its
 * element list. Paging has no effect here, and the page is always 0.
 */
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

/// <summary>A scrolling column of elements of any height, with headers between them.</summary>
public sealed class OVUIScrollViewTableHelper : OVUIScrollViewHelper
{
    private Node? m_headerElementPrefab;
    private Table? m_table;

    protected override Arrangement? Layout => m_table;

    /// <summary>
    /// Headers count as elements, so they use up numbers in the node names and go with Clear.
    /// </summary>
    public Node? AddHeader(bool isDynamic) => Create(m_headerElementPrefab, isDynamic);

    public override void SetPage(int page) { }

    public override int GetPage() => 0;

    public override void MoveToPrevPage() { }

    public override void MoveToNextPage() { }

    protected override void OnCreate()
    {
        // The base call finds m_scrollView, which the next line needs.
        base.OnCreate();
        m_table = m_scrollView.Node.GetBelow<Table>(true);
        m_headerElementPrefab.Reveal(false);
    }
}
