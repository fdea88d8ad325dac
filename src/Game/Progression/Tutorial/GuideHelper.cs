using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI.Tutorial;

/// <summary>Marks its object, so that a step of the tutorial can point at it.</summary>
public sealed class GuideHelper : Component
{
    /// <summary>The name that steps use; the name of the object when empty.</summary>
    public string m_name = "";

    public Sprite? GetWidgetSprite() => (Node.GetBelow<Button>()?.Target ?? Node.GetBelow<Toggle>()?.OnWidget) as Sprite;

    public bool InvokeHelper() => Press(Node);

    /// <summary>Presses the first button of an object, or else switches its first toggle on.</summary>
    public static bool Press(Node target)
    {
        if (target.GetBelow<Button>() is { Click.Count: > 0 } button)
            button.Invoke();
        else if (target.GetBelow<Toggle>() is { } toggle)
            toggle.Value = true;
        else
            return false;
        return true;
    }

    protected override void OnEnable()
    {
        if (m_name.Length == 0)
            m_name = Node.Name;
        TutorialManager.Instance?.RegisterGuideHelper(this);
    }

    protected override void OnDisable() => TutorialManager.Instance?.UnregisterGuideHelper(this);
}
