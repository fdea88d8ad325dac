using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.Network;

namespace OVMod.UI;

/// <summary>Spends kits of one type on a unit. The player cannot choose more of them than it takes to fill it up.</summary>
public abstract class KitDialog : Dialog
{
    protected CharInstanceInfo? m_targetCharacterInfo;
    private ItemListPanel? m_itemListPanel;
    private Button? m_executeButton;

    /// <summary>How fast the preview follows the choice.</summary>
    protected float m_speed = 1;
    private readonly List<(Item Kit, uint Count)> m_chosen = [];

    public Character? TargetCharacter { get; private set; }

    protected abstract string KitType { get; }

    /// <summary>What the unit lacks of its maximum.</summary>
    protected abstract double Room { get; }

    public virtual void SetCharacter(Character unit)
    {
        TargetCharacter = unit;
        m_targetCharacterInfo.OrNull()?.SetCharacter(unit);
        m_chosen.Clear();
        UpdateRepairItemList();
    }

    /// <summary>The count callback of every quantity picker in the list.</summary>
    public void OnUpdateItemCount(Item? kit, uint count)
    {
        if (kit is not null && TargetCharacter is not null)
            SetKit(kit, count);
    }

    public void SetKit(Item kit, uint count)
    {
        m_chosen.RemoveAll(pack => pack.Kit == kit);
        m_chosen.Add((kit, count));
        UpdateRepairItemList();
    }

    /// <summary>Cuts the choice to what the unit has room for and shows it in the pickers.</summary>
    public void UpdateRepairItemList()
    {
        Cut(m_chosen, Room);
        m_executeButton.Allow(m_chosen.Count > 0);
        foreach (var picker in m_itemListPanel.OrNull()?.Node.GetAllBelow<ItemCountPanel>() ?? [])
            Bind(picker);
    }

    /// <summary>From the strongest kind to the weakest, kits count until their sum has gone past what there is room for.</summary>
    public static void Cut(List<(Item Kit, uint Count)> chosen, double room)
    {
        chosen.Sort(static (a, b) => ValueOf(b.Kit).CompareTo(ValueOf(a.Kit)));
        for (var i = 0; i < chosen.Count; i++)
        {
            var value = Math.Truncate(ValueOf(chosen[i].Kit));
            var count = room < 0 ? 0 : value <= 0 ? chosen[i].Count : (uint)Math.Min(chosen[i].Count, Math.Floor(room / value) + 1);
            chosen[i] = (chosen[i].Kit, count);
            room -= value * count;
        }
        chosen.RemoveAll(pack => pack.Count == 0);
    }

    /// <summary>What the chosen kits give together.</summary>
    protected double SumOfKits()
    {
        var sum = 0.0;
        foreach (var (kit, count) in m_chosen)
            sum += Math.Truncate(ValueOf(kit) * count);
        return sum;
    }

    /// <summary>Sends the chosen kits. After a refusal they stay chosen.</summary>
    protected void Execute(Func<HttpNetworkManager, Character, List<USEITEM_INFO>, ReceiveCallback, bool> send, string noticeId)
    {
        if (m_chosen.Count == 0 || TargetCharacter is not { } unit)
        {
            DialogManager.Message("NO_SELECT_ITEM");
            return;
        }
        var kits = m_chosen.ConvertAll(pack => new USEITEM_INFO { Idx = pack.Kit.Id, ItemRefId = pack.Kit.RefId, Amount = pack.Count });
        m_executeButton.Allow(false);
        ServerCall.Send((http, answer) => send(http, unit, kits, answer), () =>
        {
            DialogManager.Notice(noticeId, () => Prompt.ReportProgress());
            if (!this.Alive() || IsClosing)
                return;
            SetCharacter(unit);
            OnUsed(unit);
        }, () => m_executeButton.Allow(true));
    }

    protected abstract void OnUsed(Character unit);

    protected override void OnCreate()
    {
        base.OnCreate();
        m_executeButton.Allow(false);
        if (!m_itemListPanel.Alive())
            return;
        m_itemListPanel.TypeFilter = KitType;
        m_itemListPanel.OnPickerShown = Bind;
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_itemListPanel.OrNull()?.UpdateList();
    }

    private static double ValueOf(Item kit) => kit.Reference?.OptionalValue1 ?? 0;

    private void Bind(ItemCountPanel picker)
    {
        picker.OnUpdateCount = OnUpdateItemCount;
        picker.UpdateCount(m_chosen.Find(pack => pack.Kit == picker.Item).Count, withNoti: false);
    }
}
