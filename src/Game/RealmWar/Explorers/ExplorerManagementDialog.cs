using OVMod.Instance;

namespace OVMod.UI;

/// <summary>The units that are out exploring; its list fills itself.</summary>
public class ExplorerManagementDialog : Dialog
{
    private Action<Character>? m_callback;

    public BattlePoint? BattlePoint { get; private set; }

    public void SetInfo(BattlePoint? pointReference, Action<Character>? callback) => (BattlePoint, m_callback) = (pointReference, callback);

    /// <summary>Hands the unit to the opener's callback, if there is one, and closes.</summary>
    public void OnSelect(object? card)
    {
        if ((card as Node)?.GetAbove<CharInstanceInfo>() is not { Instance: { } unit })
            return;
        m_callback?.Invoke(unit);
        Close();
    }
}
