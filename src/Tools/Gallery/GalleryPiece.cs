namespace OVMod.Tools.Gallery;

/// <summary>What must be running before a piece can be opened.</summary>
public enum GalleryPlace
{
    /// <summary>The scene "show/dialogs": managers, tables and a screen, but no player and no server.</summary>
    Screen,

    /// <summary>The lobby of a signed-in captain who has the whole game open.</summary>
    Lobby,

    /// <summary>The test arena: a floor, a camera and the battle's managers.</summary>
    Arena,
}

/// <summary>A class or dialog that no screen or stage of the game uses, set up so that a developer can see it work.</summary>
/// <param name="Name">Unique, in kebab-case</param>
/// <param name="Open">Gets an empty object to build under: on the screen, or for <see cref="GalleryPlace.Arena"/> in the world</param>
public sealed record GalleryPiece(string Name, GalleryPlace Place, Action<Node> Open);
