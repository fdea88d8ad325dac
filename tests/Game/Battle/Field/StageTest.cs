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

    /// <summary>The battle that <see cref="Begin"/> has opened.</summary>
    protected Play Battle { get; private set; } = null!;

    /// <summary>The player's unit that fights now.</summary>
    protected Entity.Character Unit => Battle.Participant!.GetActivatedCharacterEntity()!;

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

    protected static void Wait(float seconds) => HeadlessGame.Until(static () => false, seconds);

    /// <summary>Opens a stage whose units the player will steer. The leader is an index of <see cref="StageTrial.Lines"/>, or another machine.</summary>
    protected void Begin(string stage, int leader = 0, string? machine = null)
    {
        Prefs.SetInt(Prefs.Type.Player, "AUTO_MODE", 0);
        GameRandom.Seed(1);
        Battle = StageTrial.Begin(StageTable.Instance.Find(stage)!, leader, machine);
    }

    /// <summary>Opens a stage and waits until the leader fights. No hit takes life from it.</summary>
    protected void BeginFight(string stage, int leader = 0, string? machine = null)
    {
        Begin(stage, leader, machine);
        Assert.True(HeadlessGame.Until(() => Battle.IsPhasePlaying && Unit is { IsInvincible: false, IsControlable: true }, 40));
        Unit.IsSimulating = true;
    }

    private void OnWritten(LogLevel level, string text)
    {
        if (level == LogLevel.Error)
            Errors.Add(text);
    }
}
