using OVMod.Engine.Ui;

namespace OVMod.Tools.Gallery;

/// <summary>Finds and opens the pieces of the developers' gallery, one at a time.</summary>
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

    public static void Close() => s_holder.OrNull()?.Destroy();

    /// <summary>Removes the open piece and opens another one. Returns the node below which it was built.</summary>
    public static Node Open(GalleryPiece piece)
    {
        Close();
        s_holder = piece.Place == GalleryPlace.Arena ? new Node("Piece") : new Node("Piece", UiRoot.Current!.Node, Layers.Index("UI"));
        piece.Open(s_holder);
        return s_holder;
    }
}
