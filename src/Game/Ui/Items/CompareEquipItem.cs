namespace OVMod;

/// <summary>Told of each new item that could be worn.</summary>
public static class CompareEquipItem
{
    public static void CHECK_ITEM_EQUIP(Instance.Item item) { }
}
