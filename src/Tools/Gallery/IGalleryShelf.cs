namespace OVMod.Tools.Gallery;

/// <summary>The gallery pieces of one area of the game. Classes with this interface are found by reflection, so there is no list of them.</summary>
public interface IGalleryShelf
{
    IEnumerable<GalleryPiece> Pieces { get; }
}
