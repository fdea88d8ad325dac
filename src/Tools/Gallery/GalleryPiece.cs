namespace OVMod.Tools.Gallery;

/// <summary>The scene that a gallery piece needs.</summary>
public enum GalleryPlace
{
    /// <summary>The scene "show/dialogs", with managers, tables and a screen, but without a player and a server.</summary>
    Screen,

    /// <summary>The lobby, with a signed-in player who has unlocked everything.</summary>
    Lobby,

    /// <summary>The test arena, with a floor, a camera and the managers of a battle.</summary>
    Arena,
}

/// <summary>A class or dialog that no screen or stage of the game uses, set up so that a developer can see it work.</summary>
/// <param name="Name">Unique, in kebab-case</param>
/// <param name="Open">Builds the piece below the given empty object, which is on the screen or, for <see cref="GalleryPlace.Arena"/>, in the scene</param>
public sealed record GalleryPiece(string Name, GalleryPlace Place, Action<Node> Open);
