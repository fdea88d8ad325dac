using OVMod.Data;

namespace OVMod.UI.Gallery;

/// <summary>The catalogue of all units: the chosen one stands on the stand as it leaves the yard.</summary>
public sealed class GalleryDialog : CharRankDialog
{
    private const float GrowSeconds = 3, StartScale = 0.9f;

    private CharListPanel? m_listPanel;

    /// <summary>The blueprints of the chosen one, beside the button that builds it.</summary>
    private GalleryInfo? m_blueprintInfo;
    private readonly Showcase m_showcase = new();

    public override void SetCharacter(Character row)
    {
        base.SetCharacter(row);
        m_blueprintInfo.OrNull()?.SetCharacter(row);
        if (m_showcase.Show(row) is not { } machine)
            return;
        machine.TouchReaction();
        machine.Node.Scale = new Vector3(StartScale);
        OVTransform.ScaleTo(machine.Node, Vector3.One, GrowSeconds);
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_listPanel.OrNull()?.SetSelectHandler(SetCharacter);
        m_listPanel.OrNull()?.UpdateList();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        LobbyNavigationDialog.Show(false);
        m_showcase.SetVisible(true);
    }

    protected override void OnDisable()
    {
        m_showcase.SetVisible(false);
        LobbyNavigationDialog.Show(true);
        base.OnDisable();
    }

    protected override void OnDestroy()
    {
        m_showcase.Clear();
        base.OnDestroy();
    }
}
