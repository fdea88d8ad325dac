using OVMod.Engine.Ui;
using OVMod.Entity;

namespace OVMod.UI;

/// <summary>The mark above a target, with its distance while that is more than the weapon's range.</summary>
public class TargetIndicator : Floating
{
    /// <summary>The metres that are displayed for one unit of the scene.</summary>
    private const float MetresPerUnit = 5;

    private Label? m_distanceLabel;
    private Actor? m_owner, m_target;
    private Node? m_entityTransform;
    private int m_distance = -1;

    public void Activate(Actor? owner, Actor target)
    {
        m_owner = owner;
        m_autoDisappear = false;
        m_distanceLabel.Reveal(owner is not null);
        SetTarget(target);
        Activate(m_entityTransform!.WorldPosition);
    }

    public void SetTarget(Actor target)
    {
        m_target = target;
        m_entityTransform = target.HitTransform;
    }

    public override int GetOrderValue() => m_entityTransform.Alive() ? (int)m_entityTransform.WorldPosition.Z : 0;

    protected override void OnLateUpdate()
    {
        if (!m_entityTransform.Alive())
        {
            Release();
            return;
        }
        m_position = m_entityTransform.WorldPosition;
        if (m_owner.Alive() && m_target.Alive() && m_distanceLabel.Alive())
        {
            var distance = (int)(Vector3.Distance(m_owner.Node.WorldPosition, m_target.Node.WorldPosition) * MetresPerUnit);
            if (distance != m_distance)
                m_distanceLabel.SetNumbers("{0:n0}m", m_distance = distance);
            m_distanceLabel.Reveal(m_owner.CalculateDistanceToTarget(m_target) > (m_owner.ActionTable?.MaxRange ?? 0));
        }
        base.OnLateUpdate();
    }
}
