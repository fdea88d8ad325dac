using OVMod.Data;
using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Engine.Ui;
using OVMod.Entity;
using OVMod.Field;
using OVMod.Scene;
using OVMod.Tools.Arena;
using OVMod.Tools.Driving;
using OVMod.UI;

namespace OVMod.Tests.Game.Battle.Field;

/// <summary>Plays all stages with the HUD's keys, pressed at random, and expects that each key does what it says and every stage can be won.</summary>
public sealed class RandomKeyTests : StageTest
{
    private const float Tick = 0.04f;

    private static readonly Key[] s_keys =
        [Key.W, Key.A, Key.S, Key.D, Key.Space, Key.Space, Key.Shift, Key.Shift, Key.Q, Key.Q, Key.E, Key.G, Key.Tab, Key.C, Key.D2, Key.D3, Key.F, Key.Escape];

    /// <summary>The keys that are down, with the seconds until they are let go.</summary>
    private readonly Dictionary<Key, float> m_held = [];
    private readonly Queue<string> m_presses = [];
    private Random m_random = new(0);

    /// <summary>The distance to a gate or pad at which the next relief is called.</summary>
    private float m_reliefAt;

    /// <summary>Seconds for which the player has steered, the pause menu was open, Space did nothing, and a guard went on without its key.</summary>
    private float m_steered, m_paused, m_idle, m_guarded;

    /// <summary>The unit that could use its first technique when Q was pressed in this tick.</summary>
    private Entity.Character? m_asked;

    [Theory]
    [InlineData("1001")]
    [InlineData("1002")]
    [InlineData("1003")]
    [InlineData("1004")]
    public void A_stage_can_be_won_whatever_keys_are_pressed(string world)
    {
        var stages = StageTrial.Find(world).DistinctBy(stage => stage.Scene).ToList();
        Assert.NotEmpty(stages);
        var faults = new List<string>();
        for (var seed = 0; seed < stages.Count; seed++)
            if (Play(stages[seed], seed) is { } fault)
                faults.Add($"{stages[seed].Scene}: {fault}, after {string.Join(", ", m_presses)}");
        Assert.True(faults.Count == 0, string.Join('\n', faults));
        Assert.Empty(Errors);
    }

    /// <summary>Plays a stage. Returns null when it was won, or else what went wrong.</summary>
    private string? Play(Stage stage, int seed)
    {
        GameRandom.Seed(seed);
        m_random = new Random(seed);
        m_presses.Clear();
        m_reliefAt = m_steered = m_paused = m_idle = m_guarded = 0;
        var scene = StageTrial.Begin(stage, seed % StageTrial.Lines.Length);
        string? fault = null;
        for (float time = 0; time < stage.LimitSeconds && fault is null && scene.CurStateName is not ("clear" or "fail"); time += Tick)
        {
            PressKeys(scene);
            DriveScript.HeadlessFrame(Tick);
            if (time % 1 < Tick)
                Help(scene);
            fault = Watch(scene);
        }
        foreach (var key in m_held.Keys)
            Keyboard.Release(key);
        m_held.Clear();
        return fault ?? (scene.CurStateName == "clear" ? null
            : $"{scene.CurStateName} in area {scene.Phase + 1} at {scene.Participant!.GetActivatedCharacterEntity()?.GetPosition()}");
    }

    /// <summary>Nobody on the player's side gets hurt, and one enemy a second takes a heavy blow: only the ways between the fights matter here.</summary>
    private static void Help(Play scene)
    {
        foreach (var unit in Loop.FindAll<Actor>())
            unit.IsSimulating |= unit is Entity.Character || unit.Node.Layer == Layers.Index("NPC");
        if (scene.Participant!.GetActivatedCharacterEntity() is { } own)
            scene.PhaseController!.GetCurrentPhase()?.Enemies.FirstOrDefault(static foe => foe.IsAttackable())?.OnHit(own, 1000, default, default, null);
    }

    private void PressKeys(Play scene)
    {
        foreach (var (key, left) in m_held.ToArray())
        {
            m_held[key] = left - Tick;
            if (left > Tick)
                continue;
            Keyboard.Release(key);
            m_held.Remove(key);
        }
        if (DialogManager.IsOpen("PLAY_PAUSE_DIALOG"))
        {
            if (m_random.Next(10) == 0)
                Press(Key.Escape, Tick);
            return;
        }
        // Only automatic control knows the way, so the player soon returns to it.
        m_steered = scene.Participant!.ControlType == ControlType.MANUAL ? m_steered + Tick : 0;
        if (m_steered > 4)
            Press(Key.F, Tick);
        // A relief on the last metres before a pad, a lift or a gate.
        if (scene.Participant.GetActivatedCharacterEntity() is { } unit && Loop.FindAll<Interactional>().Exists(device => device is Mover or PhaseGate
            && device.Get<Collider>() is { Enabled: true } && ((device.Node.WorldPosition - unit.GetPosition()) with { Y = 0 }).Length() < m_reliefAt))
        {
            m_reliefAt = m_random.NextSingle() * 4;
            Press(m_random.Next(2) == 0 ? Key.D2 : Key.D3, Tick);
        }
        if (m_random.Next(8) == 0)
            Press(s_keys[m_random.Next(s_keys.Length)], m_random.NextSingle() * m_random.NextSingle() * 3);
    }

    private void Press(Key key, float seconds)
    {
        if (!m_held.TryAdd(key, seconds))
            return;
        Keyboard.Press(key);
        if (key == Key.Q && Keyboard.ControlOf(key) is not null && OVMod.Scene.Play.Instance!.Participant!.GetActivatedCharacterEntity() is { IsControlable: true } unit && IsReady(unit))
            m_asked = unit;
        m_presses.Enqueue(key.ToString());
        if (m_presses.Count > 12)
            m_presses.Dequeue();
    }

    /// <summary>Returns what a player would complain about.</summary>
    private string? Watch(Play scene)
    {
        var (isPaused, asked) = (DialogManager.IsOpen("PLAY_PAUSE_DIALOG"), m_asked);
        m_asked = null;
        m_paused = isPaused ? m_paused + Tick : 0;
        if (m_paused > 10)
            return "Esc does not end the pause";
        if (isPaused || !scene.IsPlaying || scene.Participant!.GetActivatedCharacterEntity() is not { } unit)
            return null;
        var isIdle = scene.IsPhasePlaying && unit is { IsAIMode: false, IsControlable: true, IsInvokedCharacteristic: false, ActionTable.IsProgress: false, Target: not null };
        var isOnItsWay = unit.Weapon is not { Shoots: true } && s_keys[..4].Any(m_held.ContainsKey); // a blade walks on until it reaches somebody
        m_idle = isIdle && !isOnItsWay && m_held.ContainsKey(Key.Space) ? m_idle + Tick : 0;
        if (m_idle > 1.5f)
            return "the unit does not attack while Space is held";
        m_guarded = unit is { IsInvokedCharacteristic: true, IsCanceableCharacteristic: true } && !m_held.ContainsKey(Key.Shift) ? m_guarded + Tick : 0;
        if (m_guarded > 0.5f)
            return "the guard goes on without its key";
        return unit == asked && IsReady(unit) ? "Q does nothing" : null;
    }

    private static bool IsReady(Entity.Character unit) => unit.Techniques is [{ CurStatus: OVMod.Stats.Technique.Status.READY }, ..];
}
