using OVMod.Engine.Templates;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Everything about one unit of the player.</summary>
public partial class CharacterInfoDialog : Dialog
{
    private const string Template = "CHARACTER_INFO_DIALOG";

    public static void Show(Character unit, Player? player)
    {
        if (Assets.Exists(typeof(NodeTemplate), new AssetName("uipack", Template.ToLowerInvariant())))
            NotBuilt.Yet();
        else
            DialogManager.Notice("THIS_FEATURE_IS_NOT_YET_AVAILABLE");
    }
}
