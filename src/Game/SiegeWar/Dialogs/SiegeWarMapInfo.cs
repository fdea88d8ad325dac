/*
 * One cell in the list of wars. SetData only stores the war and the click handler, so UpdateInfo
 * must follow to show them.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI.SiegeWar;

/// <summary>A war in the list of wars.</summary>
public sealed class SiegeWarMapInfo : Component
{
    private Label? m_nameLable;
    private Node? m_icon, m_select;
    private Action<Siegewar>? m_onSelect;

    public Siegewar? War { get; private set; }

    public void SetData(Siegewar war, Action<Siegewar> onSelect) => (War, m_onSelect) = (war, onSelect);

    public void UpdateInfo()
    {
        m_nameLable.PrintOrHide(War?.Name);
        m_icon.Reveal(War is not null);
    }

    public void UpdateSelect(bool isSelected) => m_select.Reveal(isSelected);

    public void OnSelectSlot()
    {
        // A cell that was never given a war ignores the click.
        if (War is not null)
            m_onSelect?.Invoke(War);
    }
}
