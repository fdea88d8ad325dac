using OVMod.Engine.Ui;
using OVMod.Entity;

namespace OVMod.UI;

/// <summary>An enemy's name and life. At first the bar fills up once, then it shows the life that is left.</summary>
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
        Show(0);
        m_progressBar.OrNull()?.SkipToValue();
    }

    protected override void OnLateUpdate()
    {
        if (!m_actor.Alive() || m_actor.MaxLife == 0)
            return;
        if (m_prepared < 1)
            Show(m_prepared = Math.Min(1, m_prepared + GameTime.Delta * FillSpeed));
        else if (m_actor.Life != m_latestHP)
            Show((m_latestHP = m_actor.Life) / (float)m_actor.MaxLife);
    }

    private void Show(float share)
    {
        m_progressBar.Fill(share);
        if (m_hpLabel.Alive())
            m_hpLabel.SetNumbers("{0:p1}", share);
    }
}
