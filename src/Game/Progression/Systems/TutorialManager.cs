using OVMod.Network;

namespace OVMod.SubSystem;

/// <summary>The chapters of the tutorial and how far the player has come.</summary>
public sealed partial class TutorialManager : Base
{
    private readonly HashSet<string> m_completed = [];

    /// <summary>A chapter is running.</summary>
    public static bool IsProgressing { get; private set; }

    public override bool Initialize(Action? callback)
    {
        // Without an answer the game goes on all the same.
        if (HttpNetworkManager.Instance?.ReqTutorialList(_ => callback?.Invoke()) != true)
            callback?.Invoke();
        return true;
    }

    /// <summary>Begins a chapter that belongs to the current scene; false when there is none.</summary>
    public bool Start(Action? endCallback) => NotBuilt.Yet(false);

    public bool IsCompleted(string id) => m_completed.Contains(id);

    public void AddCompleted(string id) => m_completed.Add(id);

    public void RemoveAllCompleted() => m_completed.Clear();
}
