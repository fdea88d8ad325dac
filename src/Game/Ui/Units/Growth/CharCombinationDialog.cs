using HttpRecvData;
using OVMod.Data;
using OVMod.Network;

namespace OVMod.UI;

/// <summary>Builds a new unit from its blueprints.</summary>
public sealed class CharCombinationDialog : CombinationDialog<Character>
{
    private CharInfo? m_sourceInfo;

    public static void Show(Character row) => DialogManager.Open<CharCombinationDialog>("COMBINATION_CHAR_DIALOG")?.SetSource(row);

    public override void UpdateInfo()
    {
        m_sourceInfo.OrNull()?.SetCharacter(m_sourceAsset);
        base.UpdateInfo();
    }

    protected override Combination? FindCombinationInfo(Character row) => CombinationTable.Instance.Find(row.Id);

    protected override bool ExecuteReproduce()
    {
        if (PlayerManager.LocalPlayer is { } player && player.CharacterInventory.Count < player.CharInvenSize)
            return HttpNetworkManager.Instance?.ReqUnitCombin(m_sourceAsset!, OnAnswer) == true;
        DialogManager.Message("NOT_ENOUGH_SPACE_FOR_CHARACTER");
        return false;
    }

    protected override void OnReproduceCompleted(IRecv response)
    {
        base.OnReproduceCompleted(response);
        if (response is SUnitCombinRecv built)
            CharShowDialog.Present(built.Idx, "UNIT_SHOW_BUILT");
    }
}
