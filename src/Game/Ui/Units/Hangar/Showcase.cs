using OVMod.Instance;

namespace OVMod.UI;

/// <summary>The one machine that a screen puts on the stand of the present view.</summary>
internal sealed class Showcase
{
    private static readonly string[] s_setPlaces = ["WEAPON", "BACKPACK"];

    private Entity.Character? m_entity;

    public Entity.Character? Entity => m_entity.OrNull();

    /// <summary>Takes the place of the one before. Nothing stands where the view has no stand.</summary>
    public Entity.Character? Show(Character? unit)
    {
        Clear();
        if (DisplayGroup.Current is not { m_attachInfo: [var stand, ..] } group)
            return null;
        stand.m_transform?.Get<MeshDragRotater>()?.Reset();
        return m_entity = OVUIOtherCharacterInfoDialog.Display(group, 0, unit);
    }

    /// <summary>A unit of the catalogue as it leaves the yard, with the weapon and the backpack of its set.</summary>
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

    /// <summary>Pages share the stand: one that is covered takes its machine out of sight.</summary>
    public void SetVisible(bool visible) => m_entity.Reveal(visible);

    public void Clear()
    {
        Entity?.Node.Destroy();
        m_entity = null;
    }
}
