using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>A horizontal list of products. Ordinary products share a column; a special one has its own.</summary>
public class ProductListPanel : Panel
{
    /// <summary>The space to the right of the last product and below all, and how much a special product may be widened.</summary>
    private const float EndSpace = 12, FootSpace = 16, MostGrowth = 130;

    /// <summary>How much larger products are shown where the page is higher than they are.</summary>
    private const float MostScale = 1.45f;

    private ScrollView? m_scrollView;
    private Node? m_normalTemplate, m_specialTemplate;

    /// <summary>Shown for an empty category. Every category has products, so the list could not be fetched.</summary>
    private Node? m_failedGuide;
    private readonly List<ProductListElement> m_elementList = [];
    private Routine? m_building;

    /// <summary>The size of the page for which the products are arranged.</summary>
    private Vector2 m_pageSize;

    /// <summary>Builds the list in the next frame, so that quick changes of category build it once.</summary>
    public void ShowNextFrame(IReadOnlyList<Store.Product> productList)
    {
        m_building?.Stop();
        m_building = Run(Build());

        IEnumerator<Wait> Build()
        {
            ClearList();
            yield return Wait.Frame;
            UpdateList(productList);
        }
    }

    public void UpdateList(IReadOnlyList<Store.Product> productList)
    {
        Logger.Trace("Update product list - count: " + productList.Count);
        m_failedGuide.Reveal(productList.Count == 0);
        if (!m_scrollView.Alive())
            return;
        ProductListElement? element = null;
        for (var i = 0; i < productList.Count; i++)
        {
            if (element is not { HavUsableSlot: true } || productList[i].IsSpecialType)
            {
                if (Add(productList[i], i) is not { } added)
                    return;
                element = added;
            }
            element.AddProduct(productList[i]);
        }
        Arrange();
        m_scrollView.ResetPosition();
    }

    public void ClearList()
    {
        foreach (var element in m_elementList)
            element.OrNull()?.Node.Destroy();
        m_elementList.Clear();
        m_failedGuide.Reveal(false);
        m_scrollView.OrNull()?.ResetPosition();
    }

    public void UpdateInfo()
    {
        foreach (var element in m_elementList)
            foreach (var card in element.Node.GetAllBelow<ProductInfo>())
                card.UpdateInfo();
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_normalTemplate.Reveal(false);
        m_specialTemplate.Reveal(false);
    }

    protected override void OnUpdate()
    {
        if (m_scrollView.Alive() && m_scrollView.Panel.Size != m_pageSize)
            Arrange();
    }

    /// <summary>Makes the products as large as the page allows, and widens the special ones to use the rest of it.</summary>
    private void Arrange()
    {
        m_pageSize = m_scrollView!.Panel.Size;
        var scale = Math.Clamp((m_pageSize.Y - FootSpace) / (m_normalTemplate.OrNull()?.Get<Widget>()?.Height ?? float.MaxValue), 1, MostScale);
        var special = m_elementList.FindAll(static element => element.IsSpecial);
        special.ForEach(static element => element.Widen(0));
        var space = (m_pageSize.X - EndSpace) / scale - m_elementList.Sum(static element => element.Width);
        special.ForEach(element => element.Widen((int)Math.Clamp(space / special.Count, 0, MostGrowth)));
        float offset = 0;
        foreach (var element in m_elementList)
        {
            element.Node.Scale = new Vector3(scale, scale, 1);
            element.Node.Position = new Vector3(offset + element.Width * scale / 2, 0, 0);
            offset += element.Width * scale;
        }
    }

    private ProductListElement? Add(Store.Product product, int index)
    {
        var template = product.IsSpecialType ? m_specialTemplate.OrNull() ?? m_normalTemplate : m_normalTemplate;
        if (!template.Alive())
            return null;
        var node = template.Clone(m_scrollView!.Node, Utils.Format("Product {0:00}", index));
        node.SetActive(true);
        if (node.Get<ProductListElement>() is not { } element)
            return null;
        element.IsSpecial = product.IsSpecialType;
        m_elementList.Add(element);
        return element;
    }
}
