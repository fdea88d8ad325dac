using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>
/// The list of all long lists: as many rows as are seen, filled anew while the player scrolls. Set <see cref="WrapList.FillRow"/>
/// once; to refill: <see cref="WrapList.Clear"/>, MinIndex = minus the number of rows, <see cref="WrapList.ResetPositions"/>.
/// </summary>
public sealed class OVUIWrapContent : WrapList
{
    public Node? GetFirstElement() => Rows.Count > 0 ? Rows[0] : null;
}
