using OVMod.Instance;

namespace OVMod.UI;

/// <summary>A unit of another player: to look at, not to touch.</summary>
public sealed class SpecifyCharacterInfoDialog : OVUIOtherCharacterInfoDialog
{
    private Character? m_shown;

    public static SpecifyCharacterInfoDialog? Show(Character unit)
    {
        var dialog = DialogManager.Open<SpecifyCharacterInfoDialog>("SPECIFY_CHARACTER_INFO_DIALOG");
        dialog?.m_shown = unit;
        dialog?.SetCharacter(null, unit);
        return dialog;
    }

    public void OnPlace(string place)
    {
        if (m_shown?.GetEquippedItem(place) is { IsVirtualItem: false } item)
            ItemInfoDialog.Show(item, null, place);
    }

    public void OnDetailStats() => CharDetailStatsDialog.Show(m_shown);
}
