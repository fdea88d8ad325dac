using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>The read-only page of another player's unit.</summary>
public sealed class SpecifyCharacterInfoDialog : Dialog
{
    private const float FadeSeconds = 0.5f;

    private static SpecifyCharacterInfoDialog? s_instance;

    private CharInstanceInfoPanel? m_characterPanel;
    private Showcase m_showcase = null!;
    private Character? m_character;

    /// <summary>The unit that the open dialog shows; null while none is open.</summary>
    public static Character? Current => s_instance.OrNull() is { IsClosing: false } page ? page.m_character : null;

    public static SpecifyCharacterInfoDialog? Show(Character unit)
    {
        var dialog = DialogManager.Open<SpecifyCharacterInfoDialog>("SPECIFY_CHARACTER_INFO_DIALOG");
        dialog?.SetCharacter(unit);
        return dialog;
    }

    /// <summary>To be called right after opening; the unit appears with the dialog's first frame.</summary>
    public void SetCharacter(Character unit)
    {
        m_character = unit;
        if (!unit.IsNew)
            return;
        unit.IsNew = false;
        Bus.Send(Message.UPDATE_NEW_INSTANCE_MARK);
    }

    public void UpdateEntity() => m_showcase.Show(m_character)?.TouchReaction();

    /// <summary>Shows the unit. Only places with an item can be clicked.</summary>
    public void UpdateStatus()
    {
        m_characterPanel.OrNull()?.SetCharacter(PlayerManager.LocalPlayer, m_character);
        foreach (var place in Node.GetAllBelow<ItemInstanceInfo>(true))
            place.Node.Get<Button>().Allow(place.Instance is { IsVirtualItem: false });
    }

    /// <summary>A click on one of the unit's item slots.</summary>
    public void OnPlace(string place) => OnSelectedItem(Current?.GetEquippedItem(place));

    public void OnSelectedItem(Item? item)
    {
        if (item is { IsVirtualItem: false })
            ItemInfoDialog.Show(item, null, null);
    }

    public void OnDetailStats() => CharDetailStatsDialog.Show(m_character);

    protected override void OnCreate()
    {
        base.OnCreate();
        s_instance = this;
        m_characterPanel.OrNull()?.SetParent(this);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OVFadeController.FadeIn(FadeSeconds);
        UpdateEntity();
        UpdateStatus();
    }

    protected override void OnPrepareToClose()
    {
        base.OnPrepareToClose();
        m_showcase.Clear();
    }
}
