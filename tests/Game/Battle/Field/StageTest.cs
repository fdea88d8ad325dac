using OVMod.Data;
using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Scene;
using OVMod.Tools.Arena;

namespace OVMod.Tests.Game.Battle.Field;

/// <summary>Base of tests that play stages with the real content. Each has a folder of its own for the player's data.</summary>
public abstract class StageTest : IDisposable
{
    private readonly DirectoryInfo m_folder = Directory.CreateTempSubdirectory("ovmod-stage");

    /// <summary>The errors that the game has logged.</summary>
    protected List<string> Errors { get; } = [];

    protected StageTest()
    {
        TableManager.LoadAll(ContentFolder.Locate()!); // other tests have loaded their own tables
        Loop.Reset();
        Boot.Start(new BootSettings { Content = ContentFolder.Locate()!, DataPath = m_folder.FullName }, "Arena");
        Assert.NotNull(ArenaFights.Open());
        Log.Written += OnWritten;
    }

    public void Dispose()
    {
        Log.Written -= OnWritten;
        Loop.Reset();
        m_folder.Delete(recursive: true);
        GC.SuppressFinalize(this);
    }

    private void OnWritten(LogLevel level, string text)
    {
        if (level == LogLevel.Error)
            Errors.Add(text);
    }
}
