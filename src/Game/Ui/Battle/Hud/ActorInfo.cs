using OVMod.Engine.Ui;
using OVMod.Entity;

namespace OVMod.UI;

/// <summary>An enemy's name and life. At first the bar fills up once, then it shows the life that is left, as the number always does.</summary>
public sealed class ActorInfo : Component
{
    private const float FillSpeed = 1.25f;

    private ProgressBar? m_progressBar;
    private Label? m_hpLabel, m_nameLabel;

    private Actor? m_actor;
    private uint m_latestHP;
    private float m_prepared;

    /// <summary>Sets the unit. The container closes when the unit dies.</summary>
    public void SetActor(Actor actor, Panel? container)
    {
        (m_actor, m_latestHP, m_prepared) = (actor, uint.MaxValue, 0);
        m_nameLabel.Print(actor.Node.GetBelow<NpcBooster>(inactiveToo: true)?.Name ?? "");
        actor.OnDeathCallback += _ => container.OrNull()?.Close();
        ShowLife();
        m_progressBar.Fill(0);
        m_progressBar.OrNull()?.SkipToValue();
    }

    protected override void OnLateUpdate()
    {
        if (!m_actor.Alive() || m_actor.MaxLife == 0)
            return;
        if (m_actor.Life != m_latestHP)
            ShowLife();
        if (m_prepared < 1)
            m_progressBar.Fill((m_prepared = Math.Min(1, m_prepared + GameTime.Delta * FillSpeed)) * Share);
    }

    private float Share => m_actor is { MaxLife: > 0 } actor ? actor.Life / (float)actor.MaxLife : 0;

    private void ShowLife()
    {
        m_latestHP = m_actor!.Life;
        m_progressBar.Fill(Share);
        if (m_hpLabel.Alive())
            m_hpLabel.SetNumbers("{0:p1}", Share);
    }
}
