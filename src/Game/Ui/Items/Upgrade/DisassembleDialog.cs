using HttpRecvData;
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Network;

namespace OVMod.UI;

/// <summary>Asks before a unit or an item is disassembled, and shows the possible results and the price.</summary>
public abstract class DisassembleDialog : Dialog
{
    public readonly record struct Expected(Item Item, uint Max);

    /// <summary>The template of a result card; cards are cloned under its parent.</summary>
    private Node? m_resultPrefab;
    private Cost? m_costInfo;

    /// <summary>What the results would sell for, beside the price of the whole thing.</summary>
    private Label? m_worthLabel;
    private AudioClip? m_resultSfxClip;
    protected Action? m_disassembleCallback;
    private readonly List<Node> m_cards = [];
    private double m_cost;
    private EPOINT_TYPE m_currency;

    /// <summary>The possible results of the given disassembly rows. Each item is listed once, with the highest amount that a single row gives.</summary>
    public static List<Expected> FindExpected(IEnumerable<string>? refList)
    {
        var list = new List<Expected>();
        foreach (var element in (refList ?? []).SelectMany(id => DisassembleTable.Instance.Find(id)?.ResultList ?? []))
        {
            if (ItemTable.Instance.Find(element.ItemId) is not { } item)
                continue;
            var at = list.FindIndex(known => known.Item.Id == item.Id);
            if (at < 0)
                list.Add(new Expected(item, element.Max));
            else if (element.Max > list[at].Max)
                list[at] = new Expected(item, element.Max);
        }
        return list;
    }

    /// <param name="price">What the thing itself sells for</param>
    protected void SetWorth(IEnumerable<string>? refList, long price) => m_worthLabel.Print(LossQuestion.WorthText(LossQuestion.SalvageWorth(refList), price));

    public void SetDisassembleReference(IEnumerable<string>? refList)
    {
        foreach (var card in m_cards)
            card.Destroy();
        m_cards.Clear();
        if (!m_resultPrefab.Alive())
            return;
        foreach (var (item, max) in FindExpected(refList))
        {
            var card = m_resultPrefab.Clone(m_resultPrefab.Parent);
            card.SetActive(true);
            card.Get<ItemInfo>()?.SetDBItem(item);
            card.Get<ItemInfo>()?.SetCount(max, 0);
            m_cards.Add(card);
        }
    }

    public void SetCost(double cost, EPOINT_TYPE currency)
    {
        (m_cost, m_currency) = (cost, currency);
        m_costInfo.OrNull()?.SetCost(cost, currency);
    }

    public void OnDisassemble()
    {
        if (Prompt.CanPay(m_currency, m_cost))
            ServerCall.Send<SAssetRecv>(Request, OnCompletedDisassemble, OnFailedDisassemble);
    }

    protected abstract bool Request(HttpNetworkManager http, ReceiveCallback answer);

    protected abstract void OpenResultDialog(SAsset reward);

    protected override void OnCreate()
    {
        base.OnCreate();
        m_resultPrefab.Reveal(false);
    }

    protected virtual void OnCompletedDisassemble(SAssetRecv response)
    {
        if (this.Alive())
            Close();
        Audio.Manager.Instance?.PlayUISfx(m_resultSfxClip);
        m_disassembleCallback?.Invoke();
        if (response.DataAsset is { } reward)
            OpenResultDialog(reward);
    }

    private void OnFailedDisassemble()
    {
        if (this.Alive())
            Close();
    }
}
