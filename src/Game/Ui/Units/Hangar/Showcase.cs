using OVMod.Instance;

namespace OVMod.UI;

/// <summary>
/// On a page that has the screen to itself: its one machine on the stand of the present view. Pages share the stand, so a
/// covered one takes its machine out of sight.
/// </summary>
public sealed class Showcase : Component
{
    private static readonly string[] s_setPlaces = ["WEAPON", "BACKPACK"];

    private Entity.Character? m_entity;

    public Entity.Character? Entity => m_entity.OrNull();

    /// <summary>Puts a unit's model into a slot of a view.</summary>
    public static Entity.Character? Display(DisplayGroup.Group group, int slot, Character? unit)
    {
        if (OVMod.Entity.Character.InstantiateCharacterForShow(unit, Vector3.Zero, Quaternion.Identity, null) is not { } shown)
            return null;
        group.Attach(slot, shown.Node);
        return shown;
    }

    /// <summary>Replaces the model. Null when the current view has no attach slot.</summary>
    public Entity.Character? Show(Character? unit)
    {
        Clear();
        if (DisplayGroup.Current is not { m_attachInfo: [var stand, ..] } group)
            return null;
        stand.m_transform?.Get<MeshDragRotater>()?.Reset();
        return m_entity = Display(group, 0, unit);
    }

    /// <summary>A unit of the catalogue at level 1, with the weapon and the backpack of its set.</summary>
    public Entity.Character? Show(Data.Character row)
    {
        var worn = row.SetInfo is { } set ? s_setPlaces.Where(place => set.GetElement(place) is { Length: > 0 }).ToList() : [];
        var yard = new Player();
        yard.PrepareItemInven(worn.ConvertAll(place => new ITEM_INFO { Idx = place, ItemRefId = row.SetInfo!.GetElement(place)!, Amount = 1 }));
        yard.PrepareCharInven([new SUnitInfo
        {
            UnitInfo = new UNIT_INFO { Idx = row.Id, UnitRefId = row.Id, Lev = 1, DurValue = row.LevelInfo(1)?.Durability ?? 0, DurUpdatedTime = UCTime.ToString(UCTime.Now) },
            EquipInfo = worn.ConvertAll(place => new EQUIP_INFO { Slot = place, EquipId = place }),
        }]);
        return Show(yard.CharacterInventory.Find(row.Id));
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
