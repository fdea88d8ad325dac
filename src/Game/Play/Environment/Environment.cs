/*
 * Applies the look and sound of a battle scene at start, then drives a metallic glow on the
 * scenery. SetAmbience and ResetAmbience choose a target intensity; OnUpdate moves the current one
 * towards it and passes it to the collected materials. These must be collected before a glow
 * begins, because each remembers its model's sheen at that moment. Disabling drops the glow at
 * once.
 */
using OVMod.Engine.Rendering;
using OVMod.Engine.Templates;

namespace OVMod.Env;

/// <summary>The sky, fog, weather and music of a battle. The models below its object turn metallic while a technique plays.</summary>
public sealed class Environment : Component
{
    private const float GlowSpeed = 10, CloseEnough = 0.01f, MusicFade = 1;

    public Camera? m_mainCamera;
    public Node? m_initCameraPosition, m_skyBox;
    public bool m_enableSkyBox = true;
    /// <summary>How the camera fills the background if the sky is off.</summary>
    public Background m_cameraClearFlag = Background.Colour;
    public Color m_cameraClearColor = Color.Black;
    /// <summary>The weather effect, which moves with the camera.</summary>
    public NodeTemplate? m_weaherFxPrefab;
    public bool m_fog;
    public FogMode m_fogMode;
    public Color m_fogColor = Color.Black;
    public float m_fogDensity, m_fogStartDistance, m_fogEndDistance;
    public bool m_playAtStart = true, m_forceStopAtDestroy, m_usingEnvMaterial = true;
    /// <summary>The music; one of these is chosen at random.</summary>
    [Names("music")]
    public string[] m_bgmClips = [];

    private readonly List<EnvMaterial> m_envMaterialTable = [];
    /// <summary>
    /// 0 is the normal look and 1 fully metallic; while the two are equal, OnUpdate does nothing.
    /// </summary>
    private float m_dstBackIntensity, m_curBackIntensity;

    public void PrepareEnvMaterials()
    {
        // At graphics level 0 the list stays empty, so the intensity still changes but no model
        // does.
        if (m_usingEnvMaterial && App.GetGraphicLevel() > 0)
            m_envMaterialTable.AddRange(Node.GetAllBelow<ModelView>(inactiveToo: true).Select(static model => new EnvMaterial(model)));
    }

    public void RestoreEnvMaterials()
    {
        m_envMaterialTable.ForEach(static material => material.Reset());
        m_envMaterialTable.Clear();
    }

    public void UpdateStatus()
    {
        if (m_mainCamera.Alive())
        {
            if (m_initCameraPosition is { } start)
                (m_mainCamera.Node.WorldPosition, m_mainCamera.Node.WorldRotation) = (start.WorldPosition, start.WorldRotation);
            (m_mainCamera.Background, m_mainCamera.BackgroundColour) = (m_enableSkyBox ? Background.Sky : m_cameraClearFlag, m_cameraClearColor);
        }
        m_skyBox?.SetActive(m_enableSkyBox);
        // Both branches end in ForceSet, so the fog is applied even when the singleton does not
        // exist.
        if (Fog.IsValidInstance)
            Fog.Instance!.Set(m_fog, m_fogMode, m_fogColor, m_fogStartDistance, m_fogEndDistance, m_fogDensity);
        else
            Fog.ForceSet(m_fog, m_fogMode, m_fogColor, m_fogStartDistance, m_fogEndDistance, m_fogDensity);
    }

    public void PlayMusics()
    {
        if (m_bgmClips.Length > 0 && Audio.Manager.IsValidInstance)
            Audio.Manager.Instance!.PlayMusic(m_bgmClips[GameRandom.Range(0, m_bgmClips.Length)], MusicFade);
    }

    public void SetAmbience() => m_dstBackIntensity = 1;

    /// <summary>Returns the scenery to its normal look, with a fade unless forced.</summary>
    public void ResetAmbience(bool isForce = false)
    {
        m_dstBackIntensity = 0;
        if (isForce)
            UpdateBackIntensity(0);
    }

    public void UpdateBackIntensity(float value)
    {
        m_curBackIntensity = value;
        foreach (var material in m_envMaterialTable)
            material.Update(value);
    }

    protected override void OnStart()
    {
        PrepareEnvMaterials();
        UpdateStatus();
        if (m_playAtStart)
            PlayMusics();
        if (m_mainCamera.Alive())
            m_weaherFxPrefab?.Instantiate(m_mainCamera.Node);
    }

    protected override void OnUpdate()
    {
        if (m_curBackIntensity == m_dstBackIntensity)
            return;
        // The step is a share of the remaining gap: at 0.02 s a frame the share is 0.2, giving
        // 0.2, 0.36, 0.488 on the way to 1. The cap keeps a frame longer than 0.1 s from
        // overshooting.
        var value = float.Lerp(m_curBackIntensity, m_dstBackIntensity, Math.Min(1, GameTime.Delta * GlowSpeed));
        // Such steps only creep closer, so a gap of 0.01 or less snaps to the target, which lets
        // the equality test above succeed.
        UpdateBackIntensity(Math.Abs(m_dstBackIntensity - value) <= CloseEnough ? m_dstBackIntensity : value);
    }

    protected override void OnDestroy() => RestoreEnvMaterials();

    protected override void OnDisable()
    {
        if (m_forceStopAtDestroy && m_bgmClips.Length > 0 && Audio.Manager.IsValidInstance)
            Audio.Manager.Instance!.StopMusic(MusicFade);
        // Only the current intensity drops; the target stays as it was.
        UpdateBackIntensity(0);
    }
}
