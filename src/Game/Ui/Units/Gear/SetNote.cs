using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The line that tells before a change to a unit what becomes of the unit's set.</summary>
public static class SetNote
{
    private static readonly Color s_gain = Color.Parse("#5BE08A"), s_loss = Color.Parse("#FF6B5E");

    /// <summary>Says when the change would break the set, or complete it. Otherwise the line shows the other text, if there is one.</summary>
    /// <param name="breaks">The text id for a set that breaks; {0} is the unit's name, {1} the grade of the set</param>
    /// <param name="completes">The same for one that becomes complete</param>
    public static void PrintSetNote(this Label? label, Instance.Character? unit, Instance.Character.Change? change, string breaks, string completes, string? otherwise = null)
    {
        var (before, after) = unit is null || change is null ? (false, false) : (unit.IsSetFill, unit.IsSetFillAfter(change));
        label.PrintOrHide(before == after ? otherwise
            : TextTable.Format(after ? completes : breaks, unit!.Name, (after ? change!.Row ?? unit.Reference : unit.Reference)!.Grade));
        label.OrNull()?.Color = before == after ? Color.White : after ? s_gain : s_loss;
    }
}
