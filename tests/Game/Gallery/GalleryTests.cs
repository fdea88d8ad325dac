using System.Reflection;
using OVMod.Engine;
using OVMod.Tools.Arena;
using OVMod.Tools.Gallery;

namespace OVMod.Tests.Game.Gallery;

/// <summary>Checks the main effect of an open gallery piece, which is below <paramref name="holder"/>.</summary>
public delegate void PieceCheck(HeadlessGame game, Node holder);

/// <summary>The checks for the pieces of one shelf, by the names of the pieces.</summary>
public interface IShelfChecks
{
    Dictionary<string, PieceCheck> Checks { get; }
}

public sealed class GalleryTests
{
    private static readonly Dictionary<string, PieceCheck> s_checks = Assembly.GetExecutingAssembly().GetTypes()
        .Where(type => type.IsClass && type.IsAssignableTo(typeof(IShelfChecks)))
        .SelectMany(type => ((IShelfChecks)Activator.CreateInstance(type)!).Checks)
        .ToDictionary();

    public static TheoryData<string> Names => [.. GalleryPieces.All.Select(piece => piece.Name).Union(s_checks.Keys)];

    [Theory]
    [MemberData(nameof(Names))]
    public void The_piece_has_its_main_effect(string name)
    {
        var piece = GalleryPieces.Find(name) ?? throw new InvalidOperationException("No shelf has this piece");
        Assert.True(s_checks.ContainsKey(name), "The piece has no check");
        using var game = new HeadlessGame("middle");
        Enter(game, piece.Place);

        GameRandom.Seed(1); // without a fixed seed, a dodged hit would sometimes fail a check
        s_checks[name](game, GalleryPieces.Open(piece));

        Assert.Empty(game.Errors);
    }

    private static void Enter(HeadlessGame game, GalleryPlace place)
    {
        switch (place)
        {
            case GalleryPlace.Lobby:
                game.Start();
                game.Play("play ways/veteran.txt");
                break;
            case GalleryPlace.Arena:
                game.Start("Arena");
                Assert.NotNull(ArenaFights.Open());
                break;
            default:
                game.Start("show/dialogs");
                Assert.True(HeadlessGame.Until(() => Loop.FindFirst<DialogShow>() is not null));
                break;
        }
    }
}
