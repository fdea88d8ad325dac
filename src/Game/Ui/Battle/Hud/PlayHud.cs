namespace OVMod.UI;

/// <summary>What a captain sees of a battle besides the battle.</summary>
public abstract partial class PlayHud : Dialog
{
    protected Scene.Play? m_playScene;

    public virtual void Initialize(Scene.Play playScene) => m_playScene = playScene;

    public virtual void OnEndLevel() => NotBuilt.Yet();

    public virtual void OnPreparePhase() => NotBuilt.Yet();

    public virtual void OnStartPhase() => NotBuilt.Yet();

    public virtual void OnEndPhase() => NotBuilt.Yet();

    public virtual void UpdatePlayTime(float time) => NotBuilt.Yet();

    public virtual void AddEnvBuff(Data.Buff buff) => NotBuilt.Yet();
}
