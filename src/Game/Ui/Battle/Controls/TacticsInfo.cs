using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Lets the player choose how the team selects its targets.</summary>
public class TacticsInfo : Component
{
    private const float TipSeconds = 3;

    private Label? m_titleLabel;

    /// <summary>A mark for each type of tactics, in the order of the enum.</summary>
    private Node[] m_tacticsTypes = [];
    private Action<OVTactics.Type>? m_callback;

    public OVTactics.Type Type { get; private set; } = OVTactics.Type.NONE;

    private string Title => TextTable.Localization("PVP_TACTICS_NAME_" + Type);

    public void SetTactics(OVTactics.Type type, Action<OVTactics.Type>? callback)
    {
        (Type, m_callback) = (type, callback);
        UpdateInfo();
    }

    public void UpdateInfo()
    {
        m_titleLabel.Print(Title);
        for (var i = 0; i < m_tacticsTypes.Length; i++)
            m_tacticsTypes[i].SetActive(i == (int)Type);
    }

    /// <summary>Called by the buttons, whose objects have the names of the types.</summary>
    public void OnSelectTactics()
    {
        if (!Enum.TryParse(Button.Current?.Node.Name, out OVTactics.Type type))
            return;
        Type = type;
        UpdateInfo();
        m_callback?.Invoke(type);
        DialogManager.Open<SimpleTipDialog>("SIMPLE_TIP_DIALOG")?.SetMessage(Title + "\n" + TextTable.Localization("PVP_TACTICS_DESC_" + type), TipSeconds);
    }
}
