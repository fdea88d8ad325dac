namespace OVMod.Window.Commands;

/// <summary>--pictures NAME: takes new pictures of units and items, and saves them in content/pictures.</summary>
internal sealed class ShootModelsCommand : ICommand
{
    public bool IsAskedFor(Options options) => options is { Pictures: not null, Headless: false };

    public int Run(Session session)
    {
        session.StartGame();
        using var desktop = session.OpenWindow(hidden: true);
        var count = desktop.ShootModels(session.Options.Pictures!);
        Console.WriteLine(count > 0 ? $"{count} pictures in content/pictures" : $"content/models/pictures.xml lists no {session.Options.Pictures}");
        return count > 0 ? 0 : 1;
    }
}
