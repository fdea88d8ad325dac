using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Lets the player pick one of the local player's units, or of another player's after <see cref="SetPlayer"/>.</summary>
public sealed class CharacterSelectDialog : Dialog
{
    private CharInstanceListPanel? m_listPanel;
    private Action<Character>? m_callback;

    public bool WithoutMaxDur { set => m_listPanel.OrNull()?.WithoutMaxDur = value; }

    public bool WithoutMaxLevel { set => m_listPanel.OrNull()?.WithoutMaxLevel = value; }

    public CharacterSelectDialog SetSelectedCallback(Action<Character>? callback)
    {
        m_callback = callback;
        return this;
    }

    public void SetPlayer(Player? player) => m_listPanel.OrNull()?.SetPlayer(player);

    public void OnSelect(Character unit)
    {
        Close();
        m_callback?.Invoke(unit);
    }

    /// <summary>Restores the time scale, which the skill preview sets to 0 for the choice.</summary>
    public override void Close()
    {
        GameTime.Scale = 1;
        base.Close();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_listPanel.OrNull()?.SetSelectHandler(OnSelect);
    }
}
