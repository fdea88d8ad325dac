using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The HUD of the campaign and the daily modes, with the objective and a switch for automatic control.</summary>
public class PvEPlayHud : UnitPlayHud
{
    protected Label? m_labelStageName;

    protected override void OnCreate()
    {
        base.OnCreate();
        HideAtEnd();
    }

    public override void Initialize(Scene.Play playScene)
    {
        base.Initialize(playScene);
        m_labelStageName.Print(playScene.StageInfo?.Title);
    }

    protected override void OnStartLevel()
    {
        base.OnStartLevel();
        BeginControl(PrepareControlMode(), isAutoAtFirst: false);
    }

    /// <summary>True when automatic control is allowed in this battle.</summary>
    protected virtual bool PrepareControlMode() => true;
}
