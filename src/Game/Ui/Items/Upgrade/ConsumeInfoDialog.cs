using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Asks before much is spent at once.</summary>
public sealed class ConsumeInfoDialog : ConsumeDialog
{
    private Label? m_captionLabel, m_questionLabel, m_guideLabel;
    private Cost? m_executeCost;
    private Action? m_consumeCallback;

    public void SetMessage(string caption, string question, string guide)
    {
        m_captionLabel.Print(caption);
        m_questionLabel.Print(question);
        m_guideLabel.Print(guide);
    }

    /// <summary>The list stays the caller's: the cards here belong to copies.</summary>
    public void SetCost(EPOINT_TYPE currency, long cost, List<ConsumePanel.MaterialInfo> materials)
    {
        ClearMaterials();
        foreach (var material in materials)
            m_materialList.Add(new ConsumePanel.MaterialInfo(material.m_reference, material.count));
        UpdateMaterialList();
        m_executeCost.OrNull()?.SetCost(cost, currency);
    }

    public void SetConsumeCallback(Action? callback) => m_consumeCallback = callback;

    public void OnConsume()
    {
        m_consumeCallback?.Invoke();
        Close();
    }
}
