using System.Reflection;
using OVMod.Engine;
using OVMod.Tools.Gallery;

namespace OVMod.Tests.Game.Gallery;

/// <summary>Checks the main effect of an open gallery piece, which is below <paramref name="holder"/>.</summary>
public delegate void PieceCheck(HeadlessGame game, Node holder);

/// <summary>The checks for the pieces of one shelf, by the names of the pieces.</summary>
public interface IShelfChecks
{
    Dictionary<string, PieceCheck> Checks { get; }
}

public sealed class GalleryTests(GalleryGame game) : IClassFixture<GalleryGame>
{
    private static readonly Dictionary<string, (string Shelf, PieceCheck Check)> s_checks = Assembly.GetExecutingAssembly().GetTypes()
        .Where(type => type.IsClass && type.IsAssignableTo(typeof(IShelfChecks)))
        .SelectMany(type => ((IShelfChecks)Activator.CreateInstance(type)!).Checks, (type, check) => (check.Key, (type.Name, check.Value)))
        .ToDictionary();

    /// <summary>A shelf has a game for each place in which its pieces are opened.</summary>
    public static TheoryData<string, string> Names
    {
        get
        {
            var names = new TheoryData<string, string>();
            foreach (var name in GalleryPieces.All.Select(piece => piece.Name).Union(s_checks.Keys))
                names.Add($"{s_checks.GetValueOrDefault(name).Shelf} {GalleryPieces.Find(name)?.Place}", name);
            return names;
        }
    }

    [Theory]
    [MemberData(nameof(Names))]
    [OneFixtureForEach]
    public void The_piece_has_its_main_effect(string shelf, string name)
    {
        Assert.True(s_checks.ContainsKey(name), $"The piece has no check in {shelf}");
        game.Try(GalleryPieces.Find(name) ?? throw new InvalidOperationException("No shelf has this piece"), s_checks[name].Check);
    }
}
