using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>
/// The component of all long lists. It has only as many rows as are visible, and fills them again while the player scrolls.
/// <see cref="WrapList.Show"/> fills the list.
/// </summary>
public sealed class OVUIWrapContent : WrapList
{
    public Node? GetFirstElement() => Rows.Count > 0 ? Rows[0] : null;
}
