/*
 * Shows the name of a ship class in its colour, with the player's ship count beside the number of
 * models in the class. SetGrade does all the drawing, and a finished build of that class runs it
 * again.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using static OVMod.UI.Ship.Dock;

namespace OVMod.UI.Ship;

/// <summary>The heading of a class of ships, with how many of them the player has.</summary>
public sealed class GradeInfo : Component
{
    private Label? m_gradeLabel, m_curCountLabel, m_maxCountLabel;
    private ShipGrade m_grade;

    protected override void OnCreate() => Bus.Listen<Instance.Ship>(Message.BATTLESHIP_BUILD_END, OnBuilt);

    public void SetGrade(ShipGrade grade)
    {
        m_grade = grade;
        // The enum's number forms the key: grade 3 reads BATTLESHIP_G3 here, and GradeColor uses
        // the same key for the colour.
        m_gradeLabel.Print(TextTable.Localization("BATTLESHIP_G" + (int)grade));
        Tint(m_gradeLabel, GradeColor((int)grade));
        m_curCountLabel.PrintNumber(PlayerManager.LocalPlayer?.GetShipCount(grade) ?? 0);
        m_maxCountLabel.PrintNumber(ShipTable.Instance.GetShipCount((int)grade));
    }

    private void OnBuilt(Instance.Ship ship)
    {
        if (ship.Reference.Grade == m_grade)
            SetGrade(m_grade);
    }
}
