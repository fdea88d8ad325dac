/*
 * Turns the blueprints of one catalogue row into a unit. Show stores the callback before it sets
 * the source, and UpdateInfo draws the source card. ExecuteReproduce sends the request, and its
 * answer comes back to OnCombinationCompleted, which presents the new unit and then calls the
 * callback.
 */
using HttpRecvData;
using OVMod.Data;

namespace OVMod.UI;

/// <summary>Builds a new unit from its blueprints.</summary>
public sealed class CharCombinationDialog : CombinationDialog<Character>
{
    private CharInfo? m_sourceInfo;
    private Action<string>? m_builtCallback;

    /// <param name="built">Called with the id of the new unit</param>
    public static void Show(Character row, Action<string>? built = null)
    {
        var dialog = DialogManager.Open<CharCombinationDialog>("COMBINATION_CHAR_DIALOG");
        dialog?.m_builtCallback = built;
        dialog?.SetSource(row);
    }

    public override void UpdateInfo()
    {
        m_sourceInfo.OrNull()?.SetCharacter(m_sourceAsset);
        base.UpdateInfo();
    }

    protected override Combination? FindCombinationInfo(Character row) => CombinationTable.Instance.Find(row.Id);

    protected override void ExecuteReproduce()
    {
        // Tested before the base step and the request: 50 units in 50 places are refused. A
        // missing local player ends with the same message.
        if (PlayerManager.LocalPlayer is not { } player || player.CharacterInventory.Count >= player.CharInvenSize)
        {
            DialogManager.Message("NOT_ENOUGH_SPACE_FOR_CHARACTER");
            return;
        }
        base.ExecuteReproduce();
        ServerCall.Send<IRecv>((http, answer) => http.ReqUnitCombin(m_sourceAsset!, answer), OnCombinationCompleted, OnCombinationFailed);
    }

    protected override void OnCombinationCompleted(IRecv response)
    {
        base.OnCombinationCompleted(response);
        // The base class has handled the answer by now; one of another type carries no unit id, so
        // nothing is presented or called.
        if (response is not SUnitCombinRecv built)
            return;
        CharShowDialog.Present(built.Idx, "UNIT_SHOW_BUILT");
        m_builtCallback?.Invoke(built.Idx);
    }
}
