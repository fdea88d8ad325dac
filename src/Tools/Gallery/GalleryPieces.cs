using OVMod.Engine.Ui;

namespace OVMod.Tools.Gallery;

/// <summary>All pieces of the developers' gallery. One is open at a time.</summary>
public static class GalleryPieces
{
    private static Node? s_holder;

    public static IReadOnlyList<GalleryPiece> All { get; } =
    [
        .. typeof(GalleryPieces).Assembly.GetTypes()
            .Where(type => type.IsClass && type.IsAssignableTo(typeof(IGalleryShelf)))
            .SelectMany(type => ((IGalleryShelf)Activator.CreateInstance(type)!).Pieces)
            .OrderBy(piece => piece.Name, StringComparer.Ordinal),
    ];

    public static GalleryPiece? Find(string name) => All.FirstOrDefault(piece => piece.Name == name);

    /// <summary>Removes what the last piece built, opens this one and returns the object that it stands under.</summary>
    public static Node Open(GalleryPiece piece)
    {
        s_holder.OrNull()?.Destroy();
        s_holder = piece.Place == GalleryPlace.Arena ? new Node("Piece") : new Node("Piece", UiRoot.Current!.Node, Layers.Index("UI"));
        piece.Open(s_holder);
        return s_holder;
    }
}
