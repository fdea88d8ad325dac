using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A part of a dialog with its own opening and closing animation.</summary>
public class Panel : Component
{
    /// <summary>Whether the panel is open. The template's value is its state at the start.</summary>
    protected bool m_active = true;

    /// <summary>The dialog does not open or close this panel together with its other sub-panels.</summary>
    protected bool m_isManualType;
    protected Dialog? m_dialog;
    protected Node m_transform = null!;

    /// <summary>The tweeners of the animation. If the template names none, those on the panel's own node.</summary>
    protected Tweener[] m_defTweenerArray = [];

    /// <summary>Opens and closes the panel.</summary>
    protected Toggle? m_toggleButton;

    public bool IsActive => m_active;
    public bool IsManualType => m_isManualType;

    public void SetParent(Dialog? dialog) => m_dialog = dialog;

    public void CloseDialog() => m_dialog.OrNull()?.Close();

    public virtual void Open()
    {
        m_active = true;
        CancelDelay(OnClosed);
        foreach (var tweener in m_defTweenerArray)
        {
            tweener.ResetToBeginning();
            tweener.PlayForward();
        }
    }

    /// <summary>Closes the panel. Returns the seconds until the closing animation has ended.</summary>
    public virtual float Close()
    {
        m_active = false;
        var longest = 0f;
        foreach (var tweener in m_defTweenerArray)
        {
            if (tweener.Style != TweenStyle.Once)
                continue;
            tweener.PlayReverse();
            longest = Math.Max(longest, tweener.Duration);
        }
        CancelDelay(OnClosed);
        Delay(longest, OnClosed);
        return longest;
    }

    /// <summary>Called when the closing animation has ended.</summary>
    protected virtual void OnClosed() { }

    public void OnToggle()
    {
        if (Toggle.Current is not { } toggle)
            return;
        if (toggle.Value)
            Open();
        else
            Close();
    }

    protected override void OnCreate()
    {
        m_transform = Node;
        if (m_defTweenerArray.Length == 0)
            m_defTweenerArray = [.. Node.Components.OfType<Tweener>()];
        foreach (var tweener in m_defTweenerArray)
            tweener.Enabled = m_active;
        m_toggleButton?.Change.Add(OnToggle);
    }

    protected override void OnStart()
    {
        if (m_active)
            return;
        foreach (var tweener in m_defTweenerArray)
            tweener.StartFromCurrent();
    }
}
