using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Lets the player pick one of the local player's units, or of another player's after <see cref="SetPlayer"/>.</summary>
public sealed class CharacterSelectDialog : Dialog
{
    private CharInstanceListPanel? m_listPanel;
    private Action<Character>? m_callback;

    public bool WithoutMaxDur { set => m_listPanel.OrNull()?.WithoutMaxDur = value; }

    public bool WithoutMaxLevel { set => m_listPanel.OrNull()?.WithoutMaxLevel = value; }

    /// <summary>Lets the player pick a unit for an experience kit or a repair kit, among those that need one.</summary>
    public static void ForKit(bool isRepair)
    {
        if (DialogManager.Open<CharacterSelectDialog>("CHARACTER_SELECT_DIALOG") is not { } dialog)
            return;
        (dialog.WithoutMaxDur, dialog.WithoutMaxLevel) = (isRepair, !isRepair);
        dialog.SetSelectedCallback(unit => DialogManager.Open<KitDialog>(isRepair ? "REPAIR_UNIT_DIALOG" : "USE_EXP_ITEM_DIALOG")?.SetCharacter(unit));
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
