using OVMod.Data;
using OVMod.Engine.Rendering;
using OVMod.Engine.Ui;
using OVMod.StateMachine;
using OVMod.UI;

namespace OVMod.Scene;

/// <summary>
/// The base of the component that each scene has on a root object. It opens the scene's dialogs, handles the back key and
/// loads the next scene.
/// </summary>
public abstract class Scene : Machine
{
    internal const string LoadSceneDialog = "SCENE_LOAD_DIALOG";

    private static Scene? s_instance;

    public Camera? m_mainCamera;
    public SkyView? m_skybox;

    /// <summary>Dialogs that are opened in this order when the scene starts.</summary>
    [Names("dialog")]
    public string[]? m_defaultDialogs;

    /// <summary>Name of the scene that follows.</summary>
    [Names("scene")]
    public string m_nextScene = "";
    public DisplayGroup? m_displayGroup;

    /// <summary>Enabled at the high graphic level. By default one is added to the main camera.</summary>
    public Component? m_bloomFilter;
    protected Sequencer? m_sequencer;

    public static Scene? CurInstance => s_instance.OrNull();

    /// <summary>The tutorial finds its chapters by this name.</summary>
    public virtual string SceneName => "NONAME";

    /// <summary>Loads a stage's scene from its episode's bundle.</summary>
    public void NextScene(Stage stage)
    {
        m_nextScene = stage.Scene;
        OpenLoadSceneDialog(m_nextScene, stage.Episode);
    }

    public virtual void NextScene(string? sceneName)
    {
        if (string.IsNullOrEmpty(sceneName))
            sceneName = m_nextScene;
        else
            m_nextScene = sceneName;
        OpenLoadSceneDialog(sceneName, null);
    }

    public virtual void NextScene() => NextScene(m_nextScene);

    public void ReserveNextScene(string sceneName) => m_nextScene = sceneName;

    public void OpenLoadSceneDialog(string targetSceneName, string? bundleName)
    {
        if (DialogManager.Open<LoadingDialog>(LoadSceneDialog) is { } dialog)
            dialog.SetTargetScene(targetSceneName, bundleName);
        else
            Run(LoadUncovered(targetSceneName, bundleName));
    }

    public void OnReadyToLoadScene(string sceneName) => AssetManager.Instance?.LoadScene(sceneName, null);

    public virtual void OnExitFromCurrentScene() => NextScene();

    public virtual void OnExit() { }

    public virtual void OnContinue() { }

    /// <summary>The pause button of a battle.</summary>
    public virtual void OnSelectedSystemButton() { }

    /// <summary>Handles the back key (Esc). Returns true when it has been used.</summary>
    public virtual bool OnPressedBackKey() =>
        OVFadeController.IsProgress || DialogManager.IsValidInstance && DialogManager.Instance!.BackKeyProcessing();

    /// <summary>Asks whether to leave the game, but not a player who closes his pages so fast that he cannot know that there is none left.</summary>
    protected static void AskToQuit(Action quit)
    {
        if (!Reading.IsHasty(Key.Escape))
            DialogManager.OptionalMessage("QUIT?", quit);
    }

    public virtual void StopDefaultMusic(float fadeTime) => Audio.Manager.Instance?.StopMusic(fadeTime);

    public virtual CaptionDialog? OpenCaptionDialog(string name) => DialogManager.Open<CaptionDialog>(name);

    /// <summary>Shows a title. Returns its duration in seconds, 0 without a title.</summary>
    public float PlayCaption(string? name)
    {
        if (string.IsNullOrEmpty(name) || OpenCaptionDialog(name) is not { } caption)
            return 0;
        caption.SetScene(this);
        return caption.Duration;
    }

    /// <summary>Switches the sky on or off. With a material, which is another sky, it takes over that one's look.</summary>
    public void EnableSkybox(bool isEnable, SkyView? material = null)
    {
        if (!m_skybox.Alive())
            return;
        m_skybox.Enabled = isEnable;
        if (!isEnable || material is null)
            return;
        (m_skybox.Surroundings, m_skybox.Tint, m_skybox.Stars, m_skybox.Nebula) = (material.Surroundings, material.Tint, material.Stars, material.Nebula);
        (m_skybox.PlanetAngle, m_skybox.PlanetPitch, m_skybox.PlanetYaw) = (material.PlanetAngle, material.PlanetPitch, material.PlanetYaw);
        (m_skybox.PlanetLight, m_skybox.PlanetScale, m_skybox.PlanetSeed) = (material.PlanetLight, material.PlanetScale, material.PlanetSeed);
    }

    public DisplayGroup.Group? ActiveDisplayGroup(string name) => m_displayGroup.OrNull()?.Active(name);

    public void RestoreDisplayGroup() => m_displayGroup.OrNull()?.Restore();

    public DisplayGroup.Group? FindDisplayGroup(string name) => m_displayGroup.OrNull()?.Find(name);

    public void UpdateGraphicLevel()
    {
        if (m_bloomFilter.Alive())
            m_bloomFilter.Enabled = App.GetGraphicLevel() == (int)App.GraphicLevel.HIGH;
    }

    public bool StartSequencedProcess(Action? endCallback, params Sequencer.Processor[] processorList)
    {
        m_sequencer = new Node("[Sequence processor]", Node).Add<Sequencer>();
        m_sequencer.Initialize(endCallback);
        foreach (var processor in processorList)
            m_sequencer.AddProcessor(processor);
        m_sequencer.Run();
        return true;
    }

    protected virtual void InitMessengerListener()
    {
        Bus.Listen(Message.UPDATE_GRAPHIC_LEVEL, UpdateGraphicLevel);
        Bus.Listen(Message.EXIT_FROM_CURRENT_SCENE, OnExitFromCurrentScene);
        Bus.Listen<string>(Message.SYSTEM_LOAD_SCENE, NextScene);
    }

    protected virtual void ReleaseMessengerListener()
    {
        Bus.Unlisten(Message.UPDATE_GRAPHIC_LEVEL, UpdateGraphicLevel);
        Bus.Unlisten(Message.EXIT_FROM_CURRENT_SCENE, OnExitFromCurrentScene);
        Bus.Unlisten(Message.SYSTEM_LOAD_SCENE, (Action<string>)NextScene);
    }

    protected virtual void InitScene() => m_displayGroup.OrNull()?.SetOwnerScene(this);

    protected virtual void InitUI()
    {
        if (!DialogManager.IsValidInstance || m_defaultDialogs is null)
            return;
        foreach (var name in m_defaultDialogs)
            DialogManager.Open(name);
        OnCompletedInstantiateDefaultDialogs();
    }

    protected virtual void OnCompletedInstantiateDefaultDialogs() { }

    protected virtual bool OnSystemFocus(bool focused) => true;

    protected virtual bool OnSystemPause(bool pause) => true;

    protected override bool Initialize()
    {
        m_initialized = true;
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Optimized, blocking: false);
        DialogManager.HideProgress();
        InitMessengerListener();
        InitScene();
        return true;
    }

    protected override void PostInitialize() => InitUI();

    protected override void OnCreate()
    {
        App.ApplyFPSLevel();
        Entity.Entity.ResetUniqueRefId();
        DialogManager.ResetSystem();
        s_instance = this;
        m_bloomFilter ??= m_mainCamera.OrNull()?.Node.GetOrAdd<BloomFilter>();
        UpdateGraphicLevel();
    }

    protected override void OnEnable()
    {
        Loop.Paused += OnPaused;
        Loop.Focused += OnFocused;
    }

    protected override void OnDisable()
    {
        Loop.Paused -= OnPaused;
        Loop.Focused -= OnFocused;
        GameTime.Scale = 1;
        if (Audio.Manager.IsValidInstance)
            Audio.Manager.Instance!.StopAll();
        ReleaseMessengerListener();
    }

    protected override void OnUpdate()
    {
        PlayerManager.Update();
        if (Pointer.MouseOn && Keyboard.WentDown(Key.Escape) && (DialogManager.BackKeyTarget is not { } target || Reading.Takes(Key.Escape, target)))
            OnPressedBackKey();
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        SubSystem.Manager.LateUpdate();
    }

    private void OnPaused(bool pause) => OnSystemPause(pause);

    private void OnFocused(bool focused) => OnSystemFocus(focused);

    /// <summary>Loads a scene without the loading dialog, for when that cannot be opened.</summary>
    private static IEnumerator<Wait> LoadUncovered(string scene, string? bundle)
    {
        if (AssetManager.Instance is not { } assets)
            yield break;
        assets.UnloadScene();
        yield return Wait.Frame;
        yield return Wait.For(assets.Run(assets.LoadAsyncScene(string.IsNullOrEmpty(bundle) ? scene : bundle + "/scenes", scene, null)));
    }
}
