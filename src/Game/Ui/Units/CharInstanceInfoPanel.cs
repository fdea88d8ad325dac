using System.Globalization;
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>One unit that somebody owns: its card, its values and what it carries.</summary>
public partial class CharInstanceInfoPanel : Panel
{
    /// <summary>What a unit carries in one place.</summary>
    public sealed class EquippedItem
    {
        public string m_name = "";
        public ItemInstanceInfo? m_info;
    }

    private CharInstanceInfo? m_characterInfo;
    private EquippedItem[] m_equippedItems = [];
    private Label? m_lifeLabel, m_attackLabel, m_armorLabel;
    private Player? m_player;
    private Character? m_character;
    private int m_dockSlot = -1;

    public void SetCharacter(Player? player, Character? unit, int dockId = -1)
    {
        (m_player, m_character, m_dockSlot) = (player, unit, dockId);
        UpdateStatus();
        if (!IsActive)
            Open();
    }

    public void UpdateStatus()
    {
        m_characterInfo.OrNull()?.SetCharacter(m_character);
        if (m_character is not { } unit)
            return;
        Show(m_lifeLabel, unit.StatController.MaxLife);
        Show(m_attackLabel, unit.StatController.TotalAttack);
        Show(m_armorLabel, unit.StatController.PhyscalArmor);
        foreach (var place in m_equippedItems)
            place.m_info.OrNull()?.SetItem(unit.GetEquippedItem(place.m_name));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.UPDATE_CHARACTER_EQUIPMENTS, UpdateStatus);
        Bus.Listen(Message.UPDATE_CHARACTER_FORMATION, UpdateStatus);
    }

    protected override void OnDestroy()
    {
        Bus.Unlisten(Message.UPDATE_CHARACTER_EQUIPMENTS, UpdateStatus);
        Bus.Unlisten(Message.UPDATE_CHARACTER_FORMATION, UpdateStatus);
        base.OnDestroy();
    }

    private static void Show(Label? label, long value)
    {
        if (label.Alive())
            label.Text = value.ToString("n0", CultureInfo.InvariantCulture);
    }
}
