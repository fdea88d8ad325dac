namespace OVMod.SubSystem;

/// <summary>The chapters of the tutorial and how far the player has come.</summary>
public sealed partial class TutorialManager : Base
{
    private readonly HashSet<string> m_completed = [];

    public bool IsCompleted(string id) => m_completed.Contains(id);

    public void AddCompleted(string id) => m_completed.Add(id);

    public void RemoveAllCompleted() => m_completed.Clear();
}
