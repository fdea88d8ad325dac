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

    /// <summary>Does nothing, with or without an id: no request makes a unit.</summary>
    public void OnSubmit() { }
}
