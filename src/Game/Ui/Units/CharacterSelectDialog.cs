/*
 * Hands each SetSelectedCallback call on to NotBuilt.Yet and stores nothing here.
 */
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Picks one unit.</summary>
public partial class CharacterSelectDialog : Dialog
{
    public void SetSelectedCallback(Action<Character>? callback) => NotBuilt.Yet();
}
