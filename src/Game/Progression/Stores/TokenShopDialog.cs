namespace OVMod.UI;

/// <summary>The shop that takes the tokens of one mode.</summary>
public partial class TokenShopDialog : Dialog
{
    public static void Open(EPOINT_TYPE type) => NotBuilt.Yet();
}
