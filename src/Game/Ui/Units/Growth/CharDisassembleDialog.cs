/*
 * Fills the base dialog with one unit's cost, results and sell price, sends that unit for
 * disassembly and hands the reward to the show dialog.
 */
using OVMod.Network;

namespace OVMod.UI;

/// <summary>Disassembles one unit.</summary>
public sealed class CharDisassembleDialog : DisassembleDialog
{
    private CharInstanceInfo? m_characterInfo;
    /// <summary>
    /// Set by SetCharacter, which must come first: Request and OpenResultDialog use it without a
    /// null check.
    /// </summary>
    private Instance.Character? m_character;

    /// <param name="callback">Called after the unit has been disassembled</param>
    public void SetCharacter(Instance.Character unit, Action? callback)
    {
        (m_character, m_disassembleCallback) = (unit, callback);
        m_characterInfo.OrNull()?.SetCharacter(unit);
        // Without a table row the cost and the sell price are 0.
        SetCost(unit.Reference?.DisassembleCost ?? 0, EPOINT_TYPE.GAME_POINTS);
        SetDisassembleReference(unit.Reference?.DisassembleResults);
        SetWorth(unit.Reference?.DisassembleResults, unit.Reference?.SellPrice ?? 0);
    }

    protected override bool Request(HttpNetworkManager http, ReceiveCallback answer) => http.ReqUnitDisassemble([m_character!], answer);

    protected override void OpenResultDialog(SAsset reward) => DisassembleShowDialog.Show(m_character!, reward);
}
