using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Covers the change from one scene to the next with a picture and a tip. It is destroyed with the old scene.</summary>
public class LoadingDialog : Dialog
{
    private const float FadeSeconds = 0.25f;
    private const string Bundle = "loading";

    private string m_imagePrefix = "";
    private int m_maxImage = 10;
    private Picture? m_loadingImage;
    private Label? m_labelTipMsg, m_progressLabel;
    private ProgressBar? m_progressSlider;
    private string m_targetBundle = "", m_targetScene = "";
    private AssetManager.Bundle? m_bundle;

    /// <summary>Sets the scene to load. Its bundle is the given name with "/scenes" or, without a name, the one named after the scene.</summary>
    public void SetTargetScene(string targetSceneName, string? bundleName)
    {
        m_targetScene = targetSceneName;
        m_targetBundle = string.IsNullOrEmpty(bundleName) ? targetSceneName : bundleName + "/scenes";
    }

    public void OnProgress(float progress)
    {
        Loop.Hurry();
        m_progressSlider.Fill(progress);
        m_progressLabel.Print(Utils.Format("{0:#0.0}", progress * 100));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        DialogManager.AllowBackKey(false);
        if (m_loadingImage.Alive() && AssetManager.IsValidInstance && m_maxImage > 0
            && AssetManager.Instance!.LoadAsset<Texture>(Bundle, Utils.Format("{0}{1:00}", m_imagePrefix, GameRandom.Range(0, m_maxImage)), out m_bundle) is { } picture)
            m_loadingImage.Texture = picture;
        if (m_labelTipMsg.Alive())
        {
            var tips = Configure.IsRegistered ? Configure.Instance.GetInteger("MAX_LOADING_TIP", 0) : 0;
            m_labelTipMsg.Text = TextTable.Localization(Utils.Format("LOADING_TIP_{0:00}", tips > 1 ? GameRandom.Range(0, tips) : 0));
        }
        m_progressSlider.Fill(0);
        m_progressLabel.Print("0");
    }

    protected override void OnStart()
    {
        base.OnStart();
        Run(Load());
    }

    protected override void OnDestroy()
    {
        if (m_loadingImage.Alive())
            m_loadingImage.Texture = null;
        if (m_bundle is not null && AssetManager.IsValidInstance)
            AssetManager.Instance!.UnloadBundle(m_bundle);
        m_bundle = null;
        DialogManager.AllowBackKey(true);
        base.OnDestroy();
    }

    private IEnumerator<Wait> Load()
    {
        OVFadeController.FadeIn(FadeSeconds);
        yield return Wait.RealSeconds(FadeSeconds); // real time, because a scene can be left while it is paused
        if (AssetManager.Instance is not { } assets)
            yield break;
        assets.UnloadScene();
        Loop.Hurry();
        yield return Wait.Frame;
        // After a failure, the asset manager tells the player and offers a way on.
        yield return Wait.For(Run(assets.LoadAsyncScene(m_targetBundle, m_targetScene, OnProgress)));
        DialogManager.AllowBackKey(true);
    }
}
