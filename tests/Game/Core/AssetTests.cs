/*
 * Checks how AssetManager counts the holders of a bundle and how Audio.Manager holds bundles and
 * reuses its players. The constructor boots an empty scene with a temporary data folder and adds
 * the manager that the tests share. Dispose resets the loop and puts back the data path, which is
 * static and would otherwise reach other tests.
 */
using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Engine.Templates;

namespace OVMod.Tests.Game.Core;

/// <summary>Tests how bundles are counted, and when they are unloaded.</summary>
public sealed class AssetTests : IDisposable
{
    private readonly DirectoryInfo m_folder = Directory.CreateTempSubdirectory("ovmod-assets-");
    /// <summary>
    /// Field initialisers run before the constructor's body, so this keeps the path from before
    /// Boot.Start changes it.
    /// </summary>
    private readonly string m_before = App.DataPath;
    private readonly AssetManager m_assets;

    public AssetTests()
    {
        Loop.Reset();
        Boot.Start(new BootSettings { Content = HeadlessGame.Content, DataPath = m_folder.FullName }, "EmptyScene");
        EngineAssets.Use(Boot.Settings.Content);
        m_assets = new Node("Assets").Add<AssetManager>();
    }

    public void Dispose()
    {
        Loop.Reset();
        App.DataPath = m_before;
        m_folder.Delete(recursive: true);
    }

    [Fact]
    public void A_bundle_is_closed_with_its_last_holder()
    {
        Assert.NotNull(m_assets.LoadAsset<NodeTemplate>("UiPack", "ACCOUNT_DIALOG", out var bundle));
        Assert.Same(bundle, m_assets.LoadBundle("uipack"));
        var copy = m_assets.Instantiate("uipack", "account_dialog")!;
        // Loading the asset counts once and the copy once more. LoadBundle only looks the bundle
        // up and adds nothing, and upper or lower case in names makes no difference.
        Assert.Equal(2, bundle!.RefCount);
        Assert.Null(m_assets.LoadAsset<NodeTemplate>("uipack", "no such thing"));
        Assert.Equal(2, bundle.RefCount);

        copy.DestroyNow();
        // The copy gave back its own hold when it was destroyed.
        Assert.Equal(1, bundle.RefCount);
        m_assets.UnloadAsset(null, "uipack");
        // The last hold is gone, so the bundle was closed and a lookup opens a new object.
        Assert.NotSame(bundle, m_assets.LoadBundle("uipack"));
        m_assets.UnloadAsset(null, bundle); // unloading once too often must not affect the next user
        Assert.Equal(0, m_assets.LoadBundle("uipack")!.RefCount);
    }

    [Fact]
    public void A_missing_piece_of_music_takes_nobody_elses_hold_on_the_bundle()
    {
        var audio = new Node("Audio").Add<Audio.Manager>();
        var music = m_assets.LoadBundle("bgm")!;
        // LoadBundle does not count, so the test takes a hold of its own. It must be the only one
        // left after a missing piece, a real one and an empty name.
        music.Increase();
        foreach (var piece in (string[])["no such piece", "bgm_title", ""])
            audio.PlayMusic(piece, 0);
        Assert.Equal(1, music.RefCount);
    }

    [Fact]
    public void Sounds_of_the_world_use_players_again()
    {
        new Node("Audio").Add(new Audio.Manager { m_effectPrefab = Assets.Load<NodeTemplate>(new AssetName("program/templates", "audio-effect")) });
        var (audio, clip) = (Audio.Manager.Instance!, Assets.Load<AudioClip>(new AssetName("program/sounds", "blade-hit")));
        for (var i = 0; i < 3; i++)
            audio.PlayEffect(clip, new Vector3(i, 0, 0));
        // Three sounds begun together need three players, as none is free yet.
        Assert.Equal(["AUDIO_EFFECT_00", "AUDIO_EFFECT_01", "AUDIO_EFFECT_02"], Sounding());
        audio.StopAll();
        HeadlessGame.Until(() => false, 0.1f);
        Assert.Empty(Sounding());
        audio.PlayEffect(clip, Vector3.Zero);
        // A stopped player is taken again; a new one would have been called AUDIO_EFFECT_03.
        Assert.Equal(["AUDIO_EFFECT_02"], Sounding());
        audio.MuteEffect(true);
        audio.PlayEffect(clip, Vector3.Zero);
        audio.MuteEffect(false);
        // The sound asked for while muted is dropped and not made up for later, so only the
        // earlier one is left.
        Assert.Single(Sounding());

        string[] Sounding() => [.. audio.Node.GetAllBelow<Audio.Player>().Select(player => player.Node.Name)];
    }

    [Fact]
    public void Bundles_of_the_start_stay_and_one_that_is_missing_is_told()
    {
        m_assets.m_defaultBundles = ["uipack", "bgm"];
        var progress = new List<float>();
        var ends = new List<string>();
        m_assets.LoadAsset<AudioClip>("bgm", "bgm_title", out var music); // the title's music is available before the patch
        m_assets.LoadDefaultBundles(progress.Add, () => ends.Add("done"), ends.Add);
        Assert.True(HeadlessGame.Until(() => ends.Count > 0));
        Assert.Equal("done", ends[0]);
        // Comparing the list with its sorted copy shows that progress never goes back.
        Assert.Equal(progress.Order(), progress);
        Assert.Equal(1, progress[^1]);
        m_assets.UnloadAsset(null, music);
        // The default bundles keep one hold of their own: 1 for the asset and 1 for the start,
        // less the one just given back.
        Assert.Equal(1, music!.RefCount);

        m_assets.m_defaultBundles = ["missing"];
        m_assets.LoadDefaultBundles(null, () => ends.Add("done"), ends.Add);
        Assert.True(HeadlessGame.Until(() => ends.Count > 1));
        Assert.Contains("missing", ends[1]);
    }
}
