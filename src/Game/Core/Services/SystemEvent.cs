namespace OVMod;

/// <summary>The analytics events; their names are what the services see.</summary>
public enum SystemEvent
{
    shop_open = 0,
    item_purchase_try = 1,
    item_purchase_complete = 2,
    hidden_shop_open = 3,
    hidden_item_purchase_try = 4,
    hidden_item_purchase_complete = 5,
    play_time_5min = 6,
    play_time_30min = 7,
}
