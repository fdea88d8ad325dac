using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Lets the player pick one of the local player's units, or of another player's after <see cref="SetPlayer"/>.</summary>
public sealed class CharacterSelectDialog : Dialog
{
    private CharInstanceListPanel? m_listPanel;
    private Action<Character>? m_callback;

    public bool WithoutMaxDur { set => m_listPanel.OrNull()?.WithoutMaxDur = value; }

    public bool WithoutMaxLevel { set => m_listPanel.OrNull()?.WithoutMaxLevel = value; }

    /// <summary>Lets the player pick a unit for a kit, among those at home that need one. Says so when there is none.</summary>
    public static void ForKit(string kitDialog, CharacterUtils.FilterSettings needs, string nobodyId)
    {
        needs.m_withoutExplorer = true;
        if (CharacterUtils.GetSortedCharacterList(PlayerManager.LocalPlayer, CharacterUtils.Filter.ALL, needs) is not { Count: > 0 })
        {
            DialogManager.Message(nobodyId);
            return;
        }
        if (DialogManager.Open<CharacterSelectDialog>("CHARACTER_SELECT_DIALOG") is not { } dialog)
            return;
        (dialog.WithoutMaxDur, dialog.WithoutMaxLevel) = (needs.WithoutMaxDur, needs.WithoutMaxLevel);
        dialog.m_listPanel.OrNull()?.WithoutExplorer = true;
        dialog.SetSelectedCallback(unit => DialogManager.Open<KitDialog>(kitDialog)?.SetCharacter(unit));
    }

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
