using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Shows one technique. Fields that the template does not set are not shown.</summary>
public sealed class TechniqueSlot : Component
{
    private Sprite? m_backGroundSprite, m_iconSprite;
    private Label? m_labelName, m_labelComment, m_labelUpgradeLevel, m_labelCoolTime;
    private OVUIGrade? m_grade;
    private OVUIVocation? m_vocationDisplayer;
    private Node? m_validObjects, m_invalidObjects;
    private Item? m_dbItem;
    private Instance.Character? m_unit;

    public Technique? Reference { get; private set; }

    /// <summary>The owned item that carries the technique. Its table row and upgrade step are used when <see cref="SetTechnique"/> gets no row.</summary>
    public Instance.Item? ItemInstance { get; set; }

    /// <param name="item">The item that carries the technique</param>
    /// <param name="unit">The unit that uses it, whose cool-down cut counts then</param>
    public void SetTechnique(Technique? technique, Item? item = null, Instance.Character? unit = null)
    {
        (Reference, m_dbItem, m_unit) = (technique, item, unit);
        UpdateStatus();
    }

    public void UpdateStatus()
    {
        m_validObjects.Reveal(Reference is not null);
        m_invalidObjects.Reveal(Reference is null);
        m_backGroundSprite.Reveal(Reference is not null);
        m_labelName.PrintOrHide(Reference?.Name);
        if (Reference is not { } technique)
        {
            m_iconSprite.OrNull()?.Name = "";
            return;
        }
        IconTable.SetIconToUISprite(m_iconSprite, technique);
        m_labelComment.Print(technique.MakeDesc(0));
        m_labelCoolTime.Print(TextTable.Format("TECHNIQUE_COOL_DOWN", m_unit?.CalculateCoolTime(technique) ?? technique.CoolTime));
        var upgrade = m_dbItem is null && ItemInstance is { } owned ? owned.Upgrade : (uint)technique.Upgrade;
        m_dbItem ??= ItemInstance?.Reference;
        m_labelUpgradeLevel.PrintOrHide(upgrade > 0 ? Utils.Format("+{0}", upgrade) : null);
        m_grade.OrNull()?.SetGrade(technique.Grade);
        m_vocationDisplayer.OrNull()?.Build(m_dbItem?.Vocation is "COMMON" ? null : m_dbItem?.Vocation);
    }

    public void OnSelected()
    {
        if (Reference is { } technique)
            DialogManager.Open<TechniqueInfoDialog>(ItemInfoDialog.TechniqueTemplate)?.SetInfo(technique, m_dbItem);
    }

    public void OnTip()
    {
        if (Reference is { } technique)
            Prompt.Tip($"{Prompt.Graded(technique.Grade, technique.Name)}\n{technique.MakeDesc(0)}");
    }
}
