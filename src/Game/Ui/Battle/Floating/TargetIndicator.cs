using OVMod.Engine.Ui;
using OVMod.Entity;

namespace OVMod.UI;

/// <summary>The frame around a target. It shows whether the player's unit can strike it, and if not, why.</summary>
public class TargetIndicator : Floating
{
    /// <summary>The metres that are displayed for one unit of the scene.</summary>
    private const float MetresPerUnit = 5;

    private Label? m_distanceLabel;

    /// <summary>Shown while the target can be struck, and while it cannot.</summary>
    private Node? m_struck, m_missed;

    /// <summary>Shown while the target is near enough, but something stands between.</summary>
    private Node? m_covered;
    private Actor? m_owner, m_target;
    private Node? m_entityTransform;
    private int m_distance = -1;

    public void Activate(Actor? owner, Actor target)
    {
        m_owner = owner;
        m_autoDisappear = false;
        SetTarget(target);
        ShowReach();
        Activate(m_entityTransform!.WorldPosition);
    }

    public void SetTarget(Actor target)
    {
        m_target = target;
        m_entityTransform = target.HitTransform;
    }

    public override int GetOrderValue() => m_entityTransform.Alive() ? (int)m_entityTransform.WorldPosition.Z : 0;

    /// <summary>A frame that a button would cover moves towards the middle of the screen.</summary>
    public override Vector3 CalcPosition(Vector3 world)
    {
        var place = base.CalcPosition(world);
        if (!IsCovered(place))
            return place;
        var (covered, free) = (0f, 1f);
        for (var step = 0; step < 9; step++)
        {
            var middle = (covered + free) / 2;
            if (IsCovered(place * (1 - middle)))
                covered = middle;
            else
                free = middle;
        }
        return place * (1 - free);
    }

    private bool IsCovered(Vector3 place)
    {
        var half = (Node.Get<Widget>()?.Size ?? default) / 2;
        for (var corner = 0; corner < 4; corner++)
        {
            var offset = new Vector2(corner % 2 == 0 ? half.X : -half.X, corner < 2 ? half.Y : -half.Y);
            if (Picker.Pick(UiRoot.ToPixels(new Vector2(place.X, place.Y) + offset), ScreenView.Instance)?.Get<Button>() is not null)
                return true;
        }
        return false;
    }

    protected override void OnLateUpdate()
    {
        if (!m_entityTransform.Alive())
        {
            Release();
            return;
        }
        m_position = m_entityTransform.WorldPosition;
        ShowReach();
        base.OnLateUpdate();
    }

    private void ShowReach()
    {
        var aim = (m_owner.OrNull() as Entity.Character)?.Aim;
        var isStruck = aim is null || aim.CanStrike(m_target);
        m_struck.Reveal(isStruck);
        m_missed.Reveal(!isStruck);
        var isFar = !isStruck && m_target.Alive() && aim!.IsTooFar(m_target);
        m_covered.Reveal(!isStruck && !isFar);
        m_distanceLabel.Reveal(isFar);
        if (isFar && (int)(Vector3.Distance(m_owner!.Node.WorldPosition, m_target!.Node.WorldPosition) * MetresPerUnit) is var distance && distance != m_distance)
            m_distanceLabel?.SetNumbers("{0:n0}m", m_distance = distance);
    }
}
