/*
 * Runs the mode in which several items are picked and then sold or disassembled together. Enter
 * checks the unlock and UpdateSelectionMode switches the list and the buttons; each later change
 * of the selection ends in UpdateSelectionSum. Chosen turns the list's selection into the entries
 * that the prices and the server requests use. Both requests leave the mode again, whether they
 * succeed or fail.
 */
using HttpRecvData;
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

// The selection mode, in which the player chooses several items to sell or disassemble.
public partial class InventoryDialog
{
    private const float FadeSeconds = 0.25f;

    public void OnSelectionModeToSale() => Enter(SelectionType.Sale, PlayerManager.LocalPlayer?.IsUnlockUnitSellSystem, "SYSTEM_UNLOCK_UNIT_SELL");

    public void OnSelectionModeToDisassemble() => Enter(SelectionType.Disassemble, PlayerManager.LocalPlayer?.IsUnlockDisassembleSystem, "SYSTEM_UNLOCK_DISASSEMBLE");

    public void OnCancelSelectionMode() => UpdateSelectionMode(SelectionType.None);

    public void UpdateSelectionMode(SelectionType type)
    {
        m_selectionType = type;
        ClearGradeSelection();
        if (m_itemListPanel.Alive())
        {
            // Toggle mode is set before the viewed item is selected, so that the item starts as
            // the first choice. ShowMode comes after both and so counts it in the sum.
            m_itemListPanel.ToggleMode = type != SelectionType.None;
            if (type != SelectionType.None && m_itemInstance is { } item)
                m_itemListPanel.SelectItem(item, true);
        }
        ShowMode();
        if (type != SelectionType.None)
            OVFadeController.FadeIn(FadeSeconds);
    }

    public void ClearGradeSelection()
    {
        foreach (var toggle in m_gradeFilterArray)
            toggle.Set(false, quietly: true);
    }

    /// <summary>Selects or deselects the items of one grade, except worn and upgraded ones.</summary>
    public void OnSelectedGradeFilter()
    {
        if (m_selectionType == SelectionType.None)
            return;
        // Passes the state of all grade toggles by position: index 0 stands for grade 1, as in
        // ShowGrades.
        m_itemListPanel.OrNull()?.SetGradeSelection([.. m_gradeFilterArray.Select(static grade => grade.Value)]);
        UpdateSelectionSum();
    }

    public void OnSale()
    {
        if (Chosen() is { Count: > 0 } chosen)
            ServerCall.Send<SAssetRecv>((http, answer) => http.ReqItemSell(chosen, answer), OnSold, LeaveSelectionMode);
    }

    public void OnDisassemble()
    {
        if (Chosen() is not { Count: > 0 } chosen)
        {
            DialogManager.Message("NOT_SELECT_Disassemble_ITEM");
            return;
        }
        // One item that cannot be disassembled, or that the table does not know, refuses the whole
        // selection.
        if (chosen.Exists(static entry => ItemTable.Instance.Find(entry.ItemRefId) is not { IsDisassembleType: true }))
        {
            DialogManager.Message("ITEM_CANNOT_BE_SCRAPPED");
            return;
        }
        var cost = CalculateDisassemblePrice(chosen);
        // A missing player counts as having 0 points.
        if ((PlayerManager.LocalPlayer?.GamePoints ?? 0) < cost)
        {
            DialogManager.Message("NOT_ENOUGH_GAME_POINTS");
            return;
        }
        DialogManager.OptionalMessageIndirect(LossQuestion.ToScrap(chosen, cost), ExecuteSelectedDisassemble);
    }

    /// <summary>
    /// Callback of the question in OnDisassemble. It collects the selection again, so the request
    /// carries what is chosen and owned at this moment.
    /// </summary>
    public void ExecuteSelectedDisassemble()
    {
        if (Chosen() is { Count: > 0 } chosen)
            ServerCall.Send<SAssetRecv>((http, answer) => http.ReqItemDisassemble(chosen, answer), OnDisassembleCompleted, OnDisassembleFailed);
    }

    public static long CalculateSellPrice(List<USEITEM_INFO> chosen) => Network.HttpNetworkManager.CalculateItemSellingCost(chosen);

    /// <summary>
    /// The cast to long comes before the multiplication, so large stacks do not overflow 32 bits.
    /// Three items at 50 and ten at 20 cost 150 + 200 = 350; an item unknown to the table adds 0.
    /// </summary>
    public static long CalculateDisassemblePrice(List<USEITEM_INFO> chosen) =>
        chosen.Sum(static entry => (long)(ItemTable.Instance.Find(entry.ItemRefId)?.DisassembleCost ?? 0) * entry.Amount);

    private void Enter(SelectionType type, bool? unlocked, string constant)
    {
        if (Prompt.IsUnlocked(unlocked, constant))
            UpdateSelectionMode(type);
    }

    /// <summary>
    /// Builds the list anew on each call from the panel's selection. Entries with count 0 and items
    /// no longer in the inventory drop out, and the amount is capped at the present stack: 10
    /// selected of a stack that now holds 7 gives 7. Without a panel or a player the list is empty.
    /// </summary>
    private List<USEITEM_INFO> Chosen()
    {
        var chosen = new List<USEITEM_INFO>();
        foreach (var pack in m_itemListPanel.OrNull()?.GetSelectedCountList() ?? [])
            if (pack.count > 0 && PlayerManager.LocalPlayer?.Inventory.Find(pack.id) is { } item)
                chosen.Add(new() { Idx = pack.id, ItemRefId = item.RefId, Amount = Math.Min(pack.count, item.Count) });
        return chosen;
    }

    private void OnSold(SAssetRecv result)
    {
        LeaveSelectionMode();
        Prompt.ShowReward(null, result);
    }

    private void OnDisassembleCompleted(SAssetRecv result)
    {
        LeaveSelectionMode();
        Prompt.ShowReward("DISASSEMBLE_RESULT", result);
        Prompt.ReportProgress();
    }

    private void OnDisassembleFailed() => LeaveSelectionMode();

    /// <summary>
    /// Reached from server answers, which can come after the dialog has closed; the mode is then
    /// left alone, though the reward is still shown.
    /// </summary>
    private void LeaveSelectionMode()
    {
        if (this.Alive())
            OnCancelSelectionMode();
    }

    private void ShowMode()
    {
        var isChoosing = m_selectionType != SelectionType.None;
        foreach (var node in m_defaultModeObjects)
            node.SetActive(!isChoosing);
        foreach (var node in m_selectionModeObjects)
            node.SetActive(isChoosing);
        m_saleButtonObject.Reveal(m_selectionType == SelectionType.Sale);
        m_disassembleButtonObject.Reveal(m_selectionType == SelectionType.Disassemble);
        // The grade toggles depend on the item being viewed, not on the chosen ones; with no item
        // they stay hidden.
        m_gradeFilterGroup.Reveal(isChoosing && m_itemInstance?.Reference?.IsWearable() == true);
        if (m_selectionGuideLabel.Alive() && isChoosing)
            m_selectionGuideLabel.Text = TextTable.Localization(m_selectionType == SelectionType.Sale ? "SELECTION_GUIDE_TO_SALE" : "SELECTION_GUIDE_TO_DISASSEMBLE");
        UpdateSelectionSum();
    }

    /// <summary>Shows the number and the price of what is selected, and of which grades something is.</summary>
    private void UpdateSelectionSum()
    {
        ShowGrades();
        var chosen = Chosen();
        // Only the sale button is blocked while nothing is chosen. The disassemble button stays
        // usable, and OnDisassemble answers an empty selection with a message.
        m_saleButtonObject.OrNull()?.Get<Button>().Allow(chosen.Count > 0);
        m_selectionCountLabel.PrintNumber(chosen.Sum(static entry => (long)entry.Amount));
        // Any mode other than Sale, None included, takes the scrap text and price.
        m_selectionSumLabel.Print(m_selectionType == SelectionType.Sale
            ? TextTable.Format("ITEMS_SALE_SUM", CalculateSellPrice(chosen))
            : TextTable.Format("ITEMS_SCRAP_SUM", CalculateDisassemblePrice(chosen)));
    }

    /// <summary>Puts out the grades of which nothing is selected any more, and dims those of which the list has nothing.</summary>
    private void ShowGrades()
    {
        if (!m_itemListPanel.Alive())
            return;
        // The panel returns one flag for each grade, lowest first, so there must be at least as
        // many toggles as flags. Index 2, for example, sets the third toggle and asks for grade 3.
        foreach (var (i, isChosen) in m_itemListPanel.UpdateGradeSelection().Index())
        {
            m_gradeFilterArray[i].ShowReadiness(m_itemListPanel.HasGrade(i + 1));
            m_gradeFilterArray[i].Set(isChosen, quietly: true);
        }
    }
}
