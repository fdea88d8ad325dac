using OVMod.Engine;
using OVMod.Tools.Arena;
using OVMod.Tools.Gallery;
using OVMod.UI;

namespace OVMod.Tests.Game.Gallery;

/// <summary>The game in which the pieces of one shelf are opened one after another. It starts anew after a piece that failed.</summary>
public sealed class GalleryGame : IDisposable
{
    /// <summary>The most dialogs that a piece leaves open above each other.</summary>
    private const int MostDialogs = 6;

    private HeadlessGame? m_game;
    private bool m_isWhole;

    public void Try(GalleryPiece piece, PieceCheck check)
    {
        if (!m_isWhole || !Return(piece.Place))
            Start(piece.Place);
        m_isWhole = false;
        GameRandom.Seed(1); // without a fixed seed, a dodged hit would sometimes fail a check
        check(m_game!, GalleryPieces.Open(piece));
        Assert.Empty(m_game!.Errors);
        m_isWhole = true;
    }

    public void Dispose() => m_game?.Dispose();

    private void Start(GalleryPlace place)
    {
        m_game?.Dispose();
        m_game = new HeadlessGame("middle");
        if (place == GalleryPlace.Lobby)
        {
            m_game.Start();
            m_game.Play("play ways/veteran.txt");
            return;
        }
        m_game.Start(SceneOf(place));
        Assert.True(IsIn(place));
    }

    /// <summary>Leaves the last piece. Returns false when the game is not as it was before that.</summary>
    private bool Return(GalleryPlace place)
    {
        GalleryPieces.Close();
        GameTime.Scale = 1;
        if (place != GalleryPlace.Lobby)
        {
            Scenes.Load(SceneOf(place));
            HeadlessGame.Until(static () => false, 0.1f);
            return IsIn(place);
        }
        for (var i = 0; i < MostDialogs && !IsLobbyFree(); i++)
        {
            DialogManager.Instance?.BackKeyProcessing();
            HeadlessGame.Until(IsLobbyFree, 1);
        }
        return IsLobbyFree();
    }

    private static bool IsLobbyFree() => DialogManager.Instance is { } dialogs && dialogs.IsOnTop(dialogs.GetDialog("LOBBY_DIALOG"));

    private static bool IsIn(GalleryPlace place) => place == GalleryPlace.Arena ? ArenaFights.Open() is not null : HeadlessGame.Until(() => Loop.FindFirst<DialogShow>() is not null);

    private static string SceneOf(GalleryPlace place) => place == GalleryPlace.Arena ? "Arena" : "show/dialogs";
}
