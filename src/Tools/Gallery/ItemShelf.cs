using OVMod.UI;

namespace OVMod.Tools.Gallery;

/// <summary>Pieces of the item screens.</summary>
public sealed class ItemShelf : IGalleryShelf
{
    public IEnumerable<GalleryPiece> Pieces =>
    [
        new("item-work-panels", GalleryPlace.Lobby, _ => DialogManager.Open("DEV_WORKBENCH_DIALOG")),
    ];
}
