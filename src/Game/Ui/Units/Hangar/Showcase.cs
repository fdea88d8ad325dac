using OVMod.Instance;

namespace OVMod.UI;

/// <summary>
/// Shows one unit's model on the stand of the current view, for a dialog that fills the screen. Such dialogs share the
/// stand, so the model is hidden while another page covers its dialog.
/// </summary>
public sealed class Showcase : Component
{
    private static readonly string[] s_setPlaces = ["WEAPON", "BACKPACK"];

    private Entity.Character? m_entity;

    public Entity.Character? Entity => m_entity.OrNull();

    /// <summary>Attaches a new model of the unit to a slot of a view.</summary>
    public static Entity.Character? Display(DisplayGroup.Group group, int slot, Character? unit)
    {
        if (OVMod.Entity.Character.InstantiateCharacterForShow(unit, Vector3.Zero, Quaternion.Identity, null) is not { } shown)
            return null;
        group.Attach(slot, shown.Node);
        return shown;
    }

    /// <summary>Replaces the model. Returns null when the current view has no attach slot.</summary>
    public Entity.Character? Show(Character? unit)
    {
        Clear();
        if (DisplayGroup.Current is not { m_attachInfo: [var stand, ..] } group)
            return null;
        stand.m_transform?.Get<MeshDragRotater>()?.Reset();
        return m_entity = Display(group, 0, unit);
    }

    /// <summary>Shows a catalogue unit at level 1, with the weapon and the backpack of its set.</summary>
    public Entity.Character? Show(Data.Character row)
    {
        var worn = row.SetInfo is { } set ? s_setPlaces.Where(place => set.GetElement(place) is { Length: > 0 }).ToList() : [];
        var owner = new Player();
        owner.PrepareItemInven(worn.ConvertAll(place => new ITEM_INFO { Idx = place, ItemRefId = row.SetInfo!.GetElement(place)!, Amount = 1 }));
        owner.PrepareCharInven([new SUnitInfo
        {
            UnitInfo = new UNIT_INFO { Idx = row.Id, UnitRefId = row.Id, Lev = 1, DurValue = row.LevelInfo(1)?.Durability ?? 0, DurUpdatedTime = UCTime.ToString(UCTime.Now) },
            EquipInfo = worn.ConvertAll(place => new EQUIP_INFO { Slot = place, EquipId = place }),
        }]);
        return Show(owner.CharacterInventory.Find(row.Id));
    }

    public void Clear()
    {
        Entity?.Node.Destroy();
        m_entity = null;
    }

    protected override void OnEnable()
    {
        LobbyNavigationDialog.Show(false);
        m_entity.Reveal(true);
    }

    protected override void OnDisable()
    {
        m_entity.Reveal(false);
        LobbyNavigationDialog.Show(true);
    }

    protected override void OnDestroy() => Clear();
}
