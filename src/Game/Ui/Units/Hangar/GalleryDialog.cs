using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI.Gallery;

/// <summary>The catalogue of all units: the chosen one is shown as a model with its set.</summary>
public sealed class GalleryDialog : CharRankDialog
{
    private const float GrowSeconds = 3, StartScale = 0.9f, BlockedSeconds = 0.35f;

    private CharListPanel? m_listPanel;

    /// <summary>Shows how many of the chosen unit's blueprints the player has, beside the button that builds it.</summary>
    private GalleryInfo? m_blueprintInfo;
    private Showcase m_showcase = null!;

    /// <summary>Shown while the list is not filtered to invaders, and while it is.</summary>
    private Node? m_normalGroup, m_tendencyGroup;

    /// <summary>Invaders have a tendency, so their list begins with the first one instead of staying empty.</summary>
    private string m_vocation = "ALL", m_tendency = "HEAT";
    private Routine? m_change;

    /// <summary>Shows a unit. Input is blocked while its model takes the stand.</summary>
    public void OnSelectedCharacter(Character row)
    {
        DialogManager.ShowProgress();
        InstantiateCharacter(row);
        m_blueprintInfo.OrNull()?.SetCharacter(row);
        SetCharacter(row);
        m_change?.Stop();
        m_change = Run(EndChange());
    }

    public void InstantiateCharacter(Character row)
    {
        if (m_showcase.Show(row) is not { } machine)
            return;
        machine.TouchReaction();
        machine.Node.Scale = new Vector3(StartScale);
        OVTransform.ScaleTo(machine.Node, Vector3.One, GrowSeconds);
    }

    // The node name of a pressed toggle is the vocation or tendency to list.
    public void OnVocationFilter()
    {
        if (Toggle.Current is not { Value: true } toggle || toggle.Node.Name == m_vocation)
            return;
        m_vocation = toggle.Node.Name;
        var isInvader = m_vocation == "INVADER";
        m_normalGroup.Reveal(!isInvader);
        m_tendencyGroup.Reveal(isInvader);
        m_listPanel.OrNull()?.SetVocationFilter(m_vocation, false);
        m_listPanel.OrNull()?.SetTendencyFilter(isInvader ? m_tendency : "NORMAL", false);
        m_listPanel.OrNull()?.UpdateList();
    }

    public void OnTendencyFilter()
    {
        if (Toggle.Current is { Value: true } toggle)
            m_listPanel.OrNull()?.SetTendencyFilter(m_tendency = toggle.Node.Name, true);
    }

    private IEnumerator<Wait> EndChange()
    {
        yield return Wait.Seconds(BlockedSeconds);
        m_change = null;
        DialogManager.HideProgress();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        if (m_change is null)
            return;
        m_change.Stop();
        m_change = null;
        DialogManager.HideProgress();
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_listPanel.OrNull()?.SetSelectHandler(OnSelectedCharacter);
        m_listPanel.OrNull()?.UpdateList();
    }
}
