namespace OVMod.Tools.Gallery;

/// <summary>The gallery's pieces of one area of the game. Every shelf of this library is found; there is no list to add it to.</summary>
public interface IGalleryShelf
{
    IEnumerable<GalleryPiece> Pieces { get; }
}
