using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI.RvR;

/// <summary>The event that goes on at a point; hidden while there is none. With a button on it, a click tells more.</summary>
public sealed class SpotInfo : Component
{
    private Label? m_titleLabel, m_commentLabel;

    public Spot? Reference { get; private set; }

    public void SetInfo(Spot? spot)
    {
        Reference = spot;
        Node.SetActive(spot is not null);
        m_titleLabel.Print(spot?.Title);
        m_commentLabel.Print(spot?.Comment);
    }

    public void SetInfo(string spotId) => SetInfo(SpotTable.Instance.Find(spotId));

    public void OnInfo() => DialogManager.Open<SpotInfoDialog>("SPOT_INFO_DIALOG")?.SetSpot(Reference);

    protected override void OnCreate() => Get<Button>()?.Click.Add(OnInfo);
}
