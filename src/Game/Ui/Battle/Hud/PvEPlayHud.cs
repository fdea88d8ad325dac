using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The battles of the campaign and the daily modes: what is to be done, and a switch that lets the units fight on their own.</summary>
public class PvEPlayHud : UnitPlayHud
{
    protected Label? m_labelStageName;

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.LEVEL_END, Hide);
    }

    /// <summary>Hides the HUD for the result dialog.</summary>
    private void Hide() => Node.SetActive(false);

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

    /// <summary>Whether the units may fight on their own here.</summary>
    protected virtual bool PrepareControlMode() => true;
}
