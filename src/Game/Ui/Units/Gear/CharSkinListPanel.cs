/*
 * Finds the skins that belong to the Implement of a unit's reference and gives the wrap content
 * their count, with a callback that fills a row by number. Enabling the panel only refreshes the
 * rows and does not look the skins up again.
 */
using OVMod.Data;

namespace OVMod.UI;

/// <summary>A recycling list of a unit's skins, in the order of their ids.</summary>
public sealed class CharSkinListPanel : Panel
{
    private OVUIWrapContent? m_wrapContent;
    private Instance.Character? m_character;

    public void SetCharacter(Instance.Character unit)
    {
        m_character = unit;
        UpdateList();
    }

    public void UpdateList()
    {
        if (m_character is not { } unit)
            return;
        // Ordinal order compares character codes, so an id ending in 10 comes before the same id
        // ending in 9.
        var skins = CharacterSkinTable.Instance.FindList(unit.Reference?.Implement ?? "").OrderBy(skin => skin.Id, StringComparer.Ordinal).ToList();
        m_wrapContent.OrNull()?.Show(skins.Count, (row, number) => row.Get<CharSkinInfo>()?.SetSkin(unit, skins[number]));
    }

    public void Refresh() => m_wrapContent.OrNull()?.Refresh();

    protected override void OnEnable()
    {
        base.OnEnable();
        Refresh();
    }
}
