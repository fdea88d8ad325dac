using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.Network;

namespace OVMod.UI;

/// <summary>Uses kits of one type, such as repair kits, on a unit. The player cannot choose more of them than it takes to fill the unit up.</summary>
public abstract class KitDialog : Dialog
{
    protected CharInstanceInfo? m_targetCharacterInfo;
    private ItemListPanel? m_itemListPanel;
    private Button? m_executeButton;

    /// <summary>How fast the preview moves towards the chosen value: the share of the remaining distance that it covers in a second.</summary>
    protected float m_speed = 1;

    /// <summary>The chosen kits: the id of each stack, and how many of it.</summary>
    private readonly List<CPack> m_itemList = [];

    public Character? TargetCharacter { get; private set; }

    protected abstract string KitType { get; }

    /// <summary>The points that the unit lacks to its maximum.</summary>
    protected abstract double Room { get; }

    public virtual void SetCharacter(Character unit)
    {
        TargetCharacter = unit;
        m_targetCharacterInfo.OrNull()?.SetCharacter(unit);
        m_itemList.Clear();
        m_executeButton.Allow(false);
        m_itemListPanel.OrNull()?.UpdateList(); // sets every quantity picker back to 0
    }

    /// <summary>The count callback of every quantity picker in the list.</summary>
    public void OnUpdateItemCount(Item? kit, uint count)
    {
        if (kit is not null && TargetCharacter is not null)
            SetKit(kit, count);
    }

    public void SetKit(Item kit, uint count)
    {
        m_itemList.RemoveAll(pack => pack.id == kit.Id);
        if (count > 0)
            m_itemList.Add(new CPack(kit.Id, count));
        UpdateRepairItemList();
    }

    /// <summary>Reduces the chosen counts to what the unit can take, and shows them in the quantity pickers.</summary>
    public void UpdateRepairItemList()
    {
        Cut(m_itemList, Room);
        m_executeButton.Allow(m_itemList.Exists(static pack => pack.count > 0));
        foreach (var picker in m_itemListPanel.OrNull()?.Node.GetAllBelow<ItemCountPanel>() ?? [])
            picker.UpdateCount(m_itemList);
    }

    /// <summary>Reduces the counts to what fits into the room. The strongest kits are kept first; the last one kept may take the sum past the room.</summary>
    public static void Cut(List<CPack> chosen, double room)
    {
        chosen.Sort(static (a, b) => ValueOf(b).CompareTo(ValueOf(a)));
        foreach (var pack in chosen)
        {
            var value = Math.Truncate(ValueOf(pack));
            pack.count = room < 0 ? 0 : value <= 0 ? pack.count : (uint)Math.Min(pack.count, Math.Floor(room / value) + 1);
            room -= value * pack.count;
        }
    }

    /// <summary>The points that all chosen kits give together.</summary>
    protected double SumOfKits()
    {
        var sum = 0.0;
        foreach (var pack in m_itemList)
            sum += Math.Truncate(ValueOf(pack) * pack.count);
        return sum;
    }

    /// <summary>Sends the chosen kits. After a refusal they stay chosen, and the button waits for another count.</summary>
    protected void Execute(Func<HttpNetworkManager, Character, List<USEITEM_INFO>, ReceiveCallback, bool> send, string noticeId)
    {
        var kits = new List<USEITEM_INFO>();
        foreach (var pack in m_itemList)
            if (pack.count > 0 && ItemOf(pack) is { } kit)
                kits.Add(new() { Idx = kit.Id, ItemRefId = kit.RefId, Amount = pack.count });
        if (kits.Count == 0 || TargetCharacter is not { } unit)
        {
            DialogManager.Message("NO_SELECT_ITEM");
            return;
        }
        m_executeButton.Allow(false);
        ServerCall.Send((http, answer) => send(http, unit, kits, answer), () =>
        {
            DialogManager.Notice(noticeId, () => Prompt.ReportProgress());
            if (!this.Alive() || IsClosing)
                return;
            SetCharacter(unit);
            OnUsed(unit);
        });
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

    private static Item? ItemOf(CPack pack) => PlayerManager.LocalPlayer?.Inventory.Find(pack.id);

    private static double ValueOf(CPack pack) => ItemOf(pack)?.Reference?.OptionalValue1 ?? 0;

    private void Bind(ItemCountPanel picker)
    {
        picker.OnUpdateCount = OnUpdateItemCount;
        picker.UpdateCount(m_itemList);
    }
}
