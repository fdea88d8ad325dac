using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

/// <summary>Lets a tester enter the id of a unit.</summary>
public sealed class OVUIDCharacterMaker : Dialog
{
    private TextInput? m_input;

    public void SetCharacter(Data.Character? row)
    {
        if (m_input.Alive())
            m_input.Value = row?.Key ?? "";
    }

    /// <summary>No request makes a unit, so nothing is sent. Without an id the dialog stays.</summary>
    public void OnSubmit()
    {
        if (m_input is { Value.Length: > 0 })
            Close();
    }
}
