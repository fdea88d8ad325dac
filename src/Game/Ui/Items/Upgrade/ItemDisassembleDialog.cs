/*
 * Fills the disassembly dialog with the price, possible results and worth of one owned item, and
 * sends the request for it. SetItem has to run before Request, which reads the stored item.
 */
using OVMod.Network;

namespace OVMod.UI;

/// <summary>Disassembles one item.</summary>
public sealed class ItemDisassembleDialog : DisassembleDialog
{
    private ItemInstanceInfo? m_itemInfo;
    private Instance.Item? m_item;

    /// <param name="disassembleCallback">Called as soon as the request is sent, whatever the answer will be</param>
    public void SetItem(Instance.Item item, Action? disassembleCallback)
    {
        (m_item, m_disassembleCallback) = (item, disassembleCallback);
        m_itemInfo.OrNull()?.SetItem(item);
        // An item without a catalogue row costs 0 and lists no results.
        SetCost(item.Reference?.DisassembleCost ?? 0, EPOINT_TYPE.GAME_POINTS);
        SetDisassembleReference(item.Reference?.DisassembleResults);
        SetWorth(item.Reference?.DisassembleResults, item.Reference?.SellPrice ?? 0);
    }

    protected override bool Request(HttpNetworkManager http, ReceiveCallback answer)
    {
        // Asks for a single piece, whatever the size of the stack.
        if (!http.ReqItemDisassemble([new() { Idx = m_item!.Id, ItemRefId = m_item.RefId, Amount = 1 }], answer))
            return false;
        m_disassembleCallback?.Invoke();
        // The base class invokes the callback again on success; clearing it keeps it to one run.
        m_disassembleCallback = null;
        return true;
    }

    protected override void OpenResultDialog(SAsset reward) => RewardDialog.Open(TextTable.Localization("DISASSEMBLE_RESULT"), reward);
}
