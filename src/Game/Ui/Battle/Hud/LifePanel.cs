/*
 * Follows one actor and redraws its life bar and percentage in the late update. Activate draws the
 * first values before the panel opens, and that same call to UpdateLifeInfo sets m_activated,
 * which decides whether OnLateUpdate goes on polling.
 */
using OVMod.Engine.Ui;
using OVMod.Entity;

namespace OVMod.UI;

/// <summary>Shows the name and life of an escorted or important unit.</summary>
public class LifePanel : Panel
{
    private Label? m_actorNameLabel, m_lifeLabel;
    private ProgressBar? m_lifeProgress;
    private Actor? m_actor;
    private bool m_activated;
    private int m_percent = -1;

    public void Activate(Actor actor)
    {
        Node.SetActive(true);
        m_actor = actor;
        var name = actor.Node.GetBelow<NpcBooster>(inactiveToo: true)?.Name ?? "";
        m_actorNameLabel.Reveal(name.Length > 0);
        m_actorNameLabel.Print(name);
        UpdateLifeInfo();
        Open();
    }

    public void Inactivate() => Close();

    protected override void OnLateUpdate()
    {
        if (m_activated)
            UpdateLifeInfo();
    }

    /// <summary>Updates the panel. A dead unit's last values stay.</summary>
    public void UpdateLifeInfo()
    {
        // This is set before the early return, so polling stops even when the actor is gone and
        // nothing more can be drawn.
        m_activated = m_actor.Alive() && m_actor.IsLive();
        if (!m_actor.Alive() || m_actor.MaxLife == 0)
            return;
        var share = m_actor.Life / (float)m_actor.MaxLife;
        m_lifeProgress.Fill(share);
        // The text is rebuilt only when the whole percent changes: shares of 0.501 and 0.504 both
        // give 50.
        if ((int)(share * 100) == m_percent || !m_lifeLabel.Alive())
            return;
        m_percent = (int)(share * 100);
        m_lifeLabel.Text = Utils.Format("{0:p0}", share);
    }
}
