/*
 * Connects the toggle and buttons of a list element with the panel that holds it. OnCreate looks
 * up the toggle and the tweeners, and Initialize sets the panel. OnSelected then tells the panel
 * first and the element's own handler second, while the button methods only pass the element on.
 * Without a living panel those calls do nothing.
 */
using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>One element of an <see cref="OVUIInvenListPanel"/>. It reports its selection and its buttons to the panel.</summary>
public abstract class OVInvenElement : Component
{
    protected bool m_toggleOptionCanBeNone;
    protected Toggle? m_toggleDefault;
    protected Tweener[] m_tweenerArray = [];
    protected OVUIInvenListPanel? m_container;
    private Action<OVInvenElement>? m_selectedHandler, m_deselectedHandler;

    public virtual void Initialize(OVUIInvenListPanel? container)
    {
        // Stored before the toggle is cleared, so that a report caused by clearing it already
        // reaches the new panel.
        m_container = container;
        if (m_toggleDefault.Alive())
            m_toggleDefault.Value = false;
    }

    public abstract void UpdateInfo();

    public abstract string GetElementId();

    public virtual void SetDefaultSelect()
    {
        if (m_toggleDefault.Alive())
            m_toggleDefault.Value = true;
    }

    public void SetSelectedHandler(Action<OVInvenElement>? selected, Action<OVInvenElement>? deselected = null) =>
        (m_selectedHandler, m_deselectedHandler) = (selected, deselected);

    public void OnSelected()
    {
        // An element without a toggle counts every call as a selection. With one, the call must
        // come while a toggle is reporting, since the state is read from Toggle.Current.
        var isOn = true;
        if (m_toggleDefault.Alive())
        {
            if (Toggle.Current is not { } toggle)
                return;
            isOn = toggle.Value;
            // The tweeners' nodes are active only while the element is selected.
            foreach (var tweener in m_tweenerArray)
                tweener.Node.SetActive(isOn);
        }
        if (isOn)
        {
            m_container.OrNull()?.OnSelectedElement(this);
            m_selectedHandler?.Invoke(this);
        }
        else
        {
            m_container.OrNull()?.OnDeselectedElement(this);
            m_deselectedHandler?.Invoke(this);
        }
    }

    public virtual void OnSell() => m_container.OrNull()?.OnSellElement(this);

    public virtual void OnUpgrade() => m_container.OrNull()?.OnUpgradeElement(this);

    public virtual void OnEquip() => m_container.OrNull()?.OnEquipElement(this);

    public virtual void OnUnequip() => m_container.OrNull()?.OnUnequipElement(this);

    public virtual void OnInfo() => m_container.OrNull()?.OnInfoElement(this);

    protected override void OnCreate()
    {
        m_toggleDefault = Node.GetBelow<Toggle>(true);
        if (m_toggleDefault is not null)
            m_toggleDefault.AllowNone = m_toggleOptionCanBeNone;
        m_tweenerArray = [.. Node.GetAllBelow<Tweener>(true)];
    }
}
