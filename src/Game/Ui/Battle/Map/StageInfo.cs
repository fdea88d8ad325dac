using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>A stage on the map: its name, its stars, and whether it can be played.</summary>
public partial class StageInfo : Component
{
    private Label? m_labelIndex, m_labelTitle;
    private Node[] m_stars = [];
    private Node? m_lock, m_now;

    public Stage? Stage { get; private set; }

    public void SetInfo(Stage? stage)
    {
        Stage = stage;
        if (stage is null)
            return;
        if (m_labelIndex.Alive())
            m_labelIndex.Text = stage.Index;
        if (m_labelTitle.Alive())
            m_labelTitle.Text = stage.MissionTitle;
        var (isOpen, badges) = (PlayRecordManager.IsPlayable(stage), PlayRecordManager.FindRecord(stage)?.Badge ?? 0);
        for (var i = 0; i < m_stars.Length; i++)
            m_stars[i].SetActive(i < badges);
        m_lock.OrNull()?.SetActive(!isOpen);
        m_now.OrNull()?.SetActive(isOpen && !PlayRecordManager.IsCompleted(stage));
        if (Get<Button>() is { } button)
            button.Enabled = isOpen;
    }

    public void OnSelected() => DialogManager.Open<DeckDialog>("DECK_PVE_ADVENTURE_DIALOG")?.SetStageInfo(Stage);
}
