using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Asks for confirmation of several upgrade steps at once, and lists their price and materials.</summary>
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

    /// <summary>Copies the materials, because a material can be shown on one card only and the caller shows them too.</summary>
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
