namespace OVMod.UI;

/// <summary>A title that plays over a scene.</summary>
public partial class CaptionDialog : Dialog
{
    /// <summary>The length of its animation in seconds.</summary>
    public float Duration => NotBuilt.Yet(0f);

    public virtual void SetNumber(int number) => NotBuilt.Yet();

    public virtual void SetScene(Scene.Scene scene) => NotBuilt.Yet();
}
