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
    private float m_scale = 1;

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
        m_scale = Math.Clamp((m_scrollView.Panel.Height - FootSpace) / (m_normalTemplate.OrNull()?.Get<Widget>()?.Height ?? float.MaxValue), 1, MostScale);
        ProductListElement? element = null;
        float offset = 0;
        for (var i = 0; i < productList.Count; i++)
        {
            if (element is not { HavUsableSlot: true } || productList[i].IsSpecialType)
            {
                if (Add(productList[i], i, ref offset) is not { } added)
                    return;
                element = added;
            }
            element.AddProduct(productList[i]);
        }
        FillPage(m_scrollView.Panel.Width - EndSpace - offset);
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

    /// <summary>Widens the special products to use the rest of the page.</summary>
    private void FillPage(float space)
    {
        space /= m_scale;
        var special = m_elementList.FindAll(static element => element.IsSpecial);
        if (space < special.Count || special.Count == 0)
            return;
        special.ForEach(element => element.Widen((int)Math.Min(space / special.Count, MostGrowth)));
        float offset = 0;
        foreach (var element in m_elementList)
        {
            Place(element, ref offset);
        }
    }

    private ProductListElement? Add(Store.Product product, int index, ref float offset)
    {
        var template = product.IsSpecialType ? m_specialTemplate.OrNull() ?? m_normalTemplate : m_normalTemplate;
        if (!template.Alive())
            return null;
        var node = template.Clone(m_scrollView!.Node, Utils.Format("Product {0:00}", index));
        node.SetActive(true);
        if (node.Get<ProductListElement>() is not { } element)
            return null;
        element.IsSpecial = product.IsSpecialType;
        node.Scale = new Vector3(m_scale, m_scale, 1);
        Place(element, ref offset);
        m_elementList.Add(element);
        return element;
    }

    private void Place(ProductListElement element, ref float offset)
    {
        element.Node.Position = new Vector3(offset + element.Width * m_scale / 2, 0, 0);
        offset += element.Width * m_scale;
    }
}
