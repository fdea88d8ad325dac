/*
 * Opens development dialogs by name and fills their widgets with data, so that each can be seen
 * and clicked. A piece ignores its holder: Sheet opens the dialog and returns its node, and a Fill
 * method finds the components below that node and hands them their content. The lists and model
 * viewers take theirs from the local player's inventory and active team, so a player must be
 * present. Clicks answer with a notice or change the model shown.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod.Tools.Gallery;

/// <summary>Gallery pieces of the dialog framework: helpers, widgets, lists and model viewers.</summary>
public sealed class WidgetShelf : IGalleryShelf
{
    private const int ItemsInRow = 4;

    public IEnumerable<GalleryPiece> Pieces =>
    [
        new("layout-helpers", GalleryPlace.Screen, _ => Sheet("DEV_LAYOUT_DIALOG").GetBelow<OVUIAdjustDepth>()!.SetBaseDepth(1)),
        new("small-widgets", GalleryPlace.Screen, _ => FillWidgets(Sheet("DEV_WIDGETS_DIALOG"))),
        new("list-helpers", GalleryPlace.Lobby, _ => FillLists(Sheet("DEV_LISTS_DIALOG"))),
        new("mesh-viewer", GalleryPlace.Lobby, _ => FillViewer(Sheet("DEV_MESH_VIEWER_DIALOG"))),
        new("mesh-view-dialog", GalleryPlace.Lobby, _ => FillMeshView(Sheet("DEV_MESH_VIEW_DIALOG"))),
        new("camera-view-dialog", GalleryPlace.Lobby, _ => FillCameraView(Sheet("DEV_CAMERA_VIEW_DIALOG"))),
    ];

    private static Node Sheet(string name) => DialogManager.Open(name)!.Node;

    private static void FillWidgets(Node sheet)
    {
        // No language has its own atlas, so the common one is registered for the current language.
        IconTable.Instance!.m_language.Add(new() { m_language = Language.Code, m_atlas = IconTable.GetAtlas("COMMON") });
        // The order matters: the entry for the language is added first, then the table is switched
        // to it, and only then is the image told to update itself.
        IconTable.SetLanguage(Language.Code);
        sheet.GetBelow<OVLocalizedImage>()!.OnUpdateLanguage();
        sheet.GetBelow<OVProgressivePercentPoint>()!.SetPoint(100);
        sheet.GetBelow<ExplainTextRow>()!.SetText("Slowly it comes");
        sheet.GetBelow<OVUIAssetInfo>()!.SetInfo(nameof(EPOINT_TYPE.CASH_POINTS), 1500);
        sheet.Find("Counter")!.Get<OVUIDigit>()!.SetNumber(4812, true);
        var stock = new OVUIConsumableElement.ItemData { m_selectCallback = thing => DialogManager.NoticeIndirect(OVConsumable.Name(thing.m_type)) };
        foreach (var item in ItemTable.Instance.GetItemList("CONSUMABLE", "", 0, "").Take(2))
            stock.Add(OVConsumable.Build(item.Id, 12345));
        sheet.GetBelow<OVUIConsumableElement>()!.SetData(stock);
        sheet.Get<Dialog>()!.ShowFunctionsTip(() => DialogManager.NoticeIndirect("That was the last tip."));
    }

    private static void FillLists(Node sheet)
    {
        sheet.GetBelow<OwnedItemListPanel>()!.AddSelectHandler(element => DialogManager.NoticeIndirect("Item " + element.GetElementId()));

        var numbers = sheet.GetBelow<OVUIButtonListPanel>()!;
        // The buttons must exist before they can be labelled below. Indexes count from 0, so
        // notice and label both add 1, and the twelve buttons read 1 to 12.
        numbers.Initialize(12, index => DialogManager.NoticeIndirect(Utils.Format("Button {0}", index + 1)));
        foreach (var button in numbers.GetButtonListElemental())
            numbers.SetLabel(button.Index, Utils.Format("{0}", button.Index + 1));

        var rows = new List<OVUIItemTableElement.ItemData>();
        foreach (var items in PlayerManager.LocalPlayer!.Inventory.GetList().Chunk(ItemsInRow))
        {
            // Each chunk starts a new row, which rows[^1] then fills. Ten items make rows of 4, 4
            // and 2; an empty inventory makes no rows.
            rows.Add(new() { m_selectCallback = item => DialogManager.NoticeIndirect(item.Reference!.Name) });
            foreach (var item in items)
                rows[^1].Add(item);
        }
        sheet.GetBelow<OVUIScrollViewEndlessHelper>()!.Init(rows, 0);
    }

    /// <summary>A viewer that shows the next unit of the team at each click.</summary>
    private static void FillViewer(Node sheet)
    {
        // The click handler captures slot, so the count lives on after this method returns. Slot 0
        // is shown first, and ++slot makes the first click show slot 1.
        var (viewer, slot) = (sheet.Get<OVMeshViewer>()!, 0);
        viewer.SetMesh(Model(slot));
        sheet.GetBelow<OVMeshClicker>()!.m_onClick.Add(() => viewer.SetMesh(Model(++slot)));
    }

    /// <summary>A viewer that hides or shows the unit at each click.</summary>
    private static void FillMeshView(Node sheet)
    {
        var visibility = sheet.Get<OVMeshViewDialog>()!.SetCharacterMesh(Model(0), sheet.Find("Mount")!).Add<OVVisibleHelper>();
        sheet.GetBelow<OVMeshClicker>()!.m_onClick.Add(() => visibility.Enabled = !visibility.Enabled);
    }

    private static void FillCameraView(Node sheet)
    {
        // The mount is searched for below the parent of the picture's camera, not below the
        // dialog's own node.
        var stage = sheet.GetBelow<LivePicture>()!.Camera!.Node.Parent!;
        sheet.Get<OVCameraViewDialog>()!.RenderObject(Model(0), stage.Find("Mount")!);
    }

    private static Node Model(int slot)
    {
        // The remainder lets slot grow without end: in a team of three, slot 3 shows the first
        // unit again. The team must have at least one unit, or the division by zero throws.
        var team = PlayerManager.LocalPlayer!.ActiveTeam!.GetList();
        return Entity.Character.InstantiateCharacterForShow(team[slot % team.Count], Vector3.Zero, Quaternion.Identity, null)!.Node;
    }
}
