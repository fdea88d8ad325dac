/*
 * Lets the player mark several units in the hangar's list and sell or disassemble them together.
 * Enter checks the unlock and SetSelectionMode switches the objects and the list over. While units
 * are being marked, UpdateSelectionSum keeps the total and the grade toggles in step with the
 * list. The two confirm buttons go through TakeSelection, ask the player, and send the units that
 * are still free. When the result arrives, the mode ends before the reward is shown.
 */
using HttpRecvData;
using OVMod.Engine.Ui;

namespace OVMod.UI;

// The selection mode, in which the player chooses several units to sell or disassemble.
public partial class HangarDialog
{
    public enum SelectionType { Sale = 0, Disassemble = 1, None = 2 }

    private Node[] m_defaultModeObjects = [], m_selectionModeObjects = [];
    private Node? m_saleObject, m_disassembleObject, m_lockSell, m_lockDisassemble;
    /// <summary>
    /// Ordered by grade: position 0 belongs to grade 1.
    /// </summary>
    private Toggle[] m_gradeFilterArray = [];
    private Label? m_guideLabel;

    /// <summary>The number of chosen units, and the price of selling or disassembling them.</summary>
    private Label? m_selectionSumLabel;

    /// <summary>
    /// The current mode. The back key and the grade toggles depend on it, and SetSelectionMode is
    /// where it changes.
    /// </summary>
    private SelectionType m_selectionType = SelectionType.None;

    public void OnSelectionModeToSale() => Enter(SelectionType.Sale, PlayerManager.LocalPlayer?.IsUnlockUnitSellSystem, "SYSTEM_UNLOCK_UNIT_SELL");

    public void OnSelectionModeToDisassemble() => Enter(SelectionType.Disassemble, PlayerManager.LocalPlayer?.IsUnlockDisassembleSystem, "SYSTEM_UNLOCK_DISASSEMBLE");

    public void OnSelectedCancelSelectionMode() => SetSelectionMode(SelectionType.None);

    /// <summary>Selects or deselects the units of one grade.</summary>
    public void OnSelectedGradeFilter()
    {
        // The list gets the state of all toggles at once, in the order of the array.
        if (m_selectionType != SelectionType.None)
            m_characterListPanel.OrNull()?.SetGradeSelection([.. m_gradeFilterArray.Select(static grade => grade.Value)]);
    }

    public void OnSelectedSales()
    {
        if (!TakeSelection(PlayerManager.LocalPlayer?.IsUnlockUnitSellSystem, "SYSTEM_UNLOCK_UNIT_SELL", "NOT_SELECT_SELL_CHAR", out var units))
            return;
        DialogManager.OptionalMessageIndirect(LossQuestion.ToSell(units, CalculateSellPrice(units)), () =>
            ServerCall.Send<SAssetRecv>((http, answer) => http.ReqUnitSell(StillFree(units), answer), OnSold, LeaveSelectionMode));
    }

    public void OnSelectedDisassemble()
    {
        if (!TakeSelection(PlayerManager.LocalPlayer?.IsUnlockDisassembleSystem, "SYSTEM_UNLOCK_DISASSEMBLE", "NOT_SELECT_Disassemble_Char", out var units))
            return;
        var cost = CalculateDisassemblePrice(units);
        // TakeSelection has already read the local player's inventory, so the player exists here.
        // Having exactly the cost is enough.
        if (PlayerManager.LocalPlayer!.GamePoints < cost)
            OfferStore(EPOINT_TYPE.GAME_POINTS, EPOINT_TYPE.CASH_POINTS);
        else
            DialogManager.OptionalMessageIndirect(LossQuestion.ToScrap(units, cost), () =>
                ServerCall.Send<SAssetRecv>((http, answer) => http.ReqUnitDisassemble(StillFree(units), answer),
                    result => OnDisassembleCompleted(units[0], result), LeaveSelectionMode));
    }

    /// <summary>
    /// The amounts are added as long, so that a large selection does not exceed the range of int. A
    /// unit without reference data adds 0: costs of 100, none and 250 make 350.
    /// </summary>
    public static long CalculateDisassemblePrice(List<Instance.Character> units) => units.Sum(unit => (long)(unit.Reference?.DisassembleCost ?? 0));

    private static long CalculateSellPrice(List<Instance.Character> units) => units.Sum(unit => (long)(unit.Reference?.SellPrice ?? 0));

    /// <summary>
    /// Serves as the list's SelectionChanged handler, which OnCreate sets.
    /// </summary>
    private void UpdateSelectionSum()
    {
        ShowGrades();
        var units = m_characterListPanel.OrNull()?.GetSelectedList() ?? [];
        m_selectionSumLabel.Print(m_selectionType == SelectionType.Sale
            ? TextTable.Format("HANGAR_SALE_SUM", units.Count, CalculateSellPrice(units))
            : TextTable.Format("HANGAR_SCRAP_SUM", units.Count, CalculateDisassemblePrice(units)));
    }

    /// <summary>Puts out the grades of which nobody is chosen any more, and dims those of which the list has nobody.</summary>
    private void ShowGrades()
    {
        if (!m_characterListPanel.Alive())
            return;
        // The flags start at grade 1, hence i + 1. There must be at least as many toggles as
        // flags, or the index runs out of range.
        foreach (var (i, isChosen) in m_characterListPanel.UpdateGradeSelection().Index())
        {
            m_gradeFilterArray[i].ShowReadiness(m_characterListPanel.HasGrade(i + 1));
            m_gradeFilterArray[i].Set(isChosen, quietly: true);
        }
    }

    private void Enter(SelectionType type, bool? isUnlocked, string constant)
    {
        if (Prompt.IsUnlocked(isUnlocked, constant))
            SetSelectionMode(type);
    }

    private void SetSelectionMode(SelectionType type)
    {
        // Tested before the field is overwritten, so the fade plays on leaving or switching a
        // mode, but not on entering one from the normal view or at the start.
        if (m_selectionType != SelectionType.None)
            OVFadeController.FadeIn(FadeSeconds / 2);
        // Set before the list is switched, so that a sum updated from there would already use the
        // new mode.
        m_selectionType = type;
        var isSelecting = type != SelectionType.None;
        foreach (var item in m_defaultModeObjects)
            item.Reveal(!isSelecting);
        foreach (var item in m_selectionModeObjects)
            item.Reveal(isSelecting);
        if (m_guideLabel.Alive() && isSelecting)
            m_guideLabel.Text = TextTable.Localization(type == SelectionType.Sale ? "SELECTION_GUIDE_TO_SALE" : "SELECTION_GUIDE_TO_DISASSEMBLE");
        m_characterListPanel.OrNull()?.EnableSelectMode(isSelecting);
        m_saleObject.Reveal(type == SelectionType.Sale);
        m_disassembleObject.Reveal(type == SelectionType.Disassemble);
    }

    private void ShowLocks()
    {
        // Without a local player both functions count as locked.
        m_lockSell.Reveal(PlayerManager.LocalPlayer is not { IsUnlockUnitSellSystem: true });
        m_lockDisassemble.Reveal(PlayerManager.LocalPlayer is not { IsUnlockDisassembleSystem: true });
    }

    private bool TakeSelection(bool? isUnlocked, string constant, string nothing, out List<Instance.Character> units)
    {
        // An inactive list gives an empty selection, so units marked in a hidden list are not
        // taken. The out parameter needs a value even when the unlock check fails.
        units = m_characterListPanel is { Node.IsActive: true } list ? list.GetSelectedList() : [];
        if (!Prompt.IsUnlocked(isUnlocked, constant))
            return false;
        if (units.Count == 0)
            DialogManager.Message(nothing);
        else if (PlayerManager.LocalPlayer!.CharacterInventory.Count <= units.Count)
            DialogManager.Message("YOU_MUST_HAVE_AT_LEAST_ON_UNIT");
        else
            return true;
        return false;
    }

    /// <summary>
    /// Called when the request is built, after the player has confirmed, because a unit may have
    /// joined a team or begun to explore since it was chosen.
    /// </summary>
    private static List<Instance.Character> StillFree(List<Instance.Character> units) => units.FindAll(unit => !unit.IsAssignedTeam && !unit.IsExploring && !unit.isShip);

    private void OnSold(SAssetRecv result)
    {
        LeaveSelectionMode();
        Prompt.ShowReward(null, result);
    }

    /// <summary>
    /// The first unit of the selection stands for all of them in the show, which opens only if the
    /// answer carries assets.
    /// </summary>
    private void OnDisassembleCompleted(Instance.Character shown, SAssetRecv result)
    {
        LeaveSelectionMode();
        if (result.DataAsset is { } reward)
            DisassembleShowDialog.Show(shown, reward);
    }

    private void LeaveSelectionMode()
    {
        // The hangar may have been destroyed while the server was answering.
        if (this.Alive())
            SetSelectionMode(SelectionType.None);
    }
}
