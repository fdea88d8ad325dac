namespace OVMod;

/// <summary>
/// Runs steps one after another. A step either returns true and is done, or returns false and calls the given callback
/// once, later. Steps may be added at any time, so that one can repeat itself.
/// </summary>
public sealed class Sequencer : Component
{
    public delegate void NextTriggerCallback();

    public delegate void EndCallback();

    public delegate bool Processor(Sequencer sequencer, NextTriggerCallback next);

    private readonly LinkedList<Processor> m_processorList = [];
    private EndCallback? m_endCallback;
    private bool m_isRunning;

    public void Initialize(Action? endCallback) => m_endCallback = endCallback is null ? null : new EndCallback(endCallback);

    public void AddProcessor(Processor processor) => m_processorList.AddLast(processor);

    public void Run()
    {
        if (m_isRunning)
            return;
        m_isRunning = true;
        RunProcessor();
    }

    public void RunProcessor()
    {
        Loop.Hurry(); // most steps begin with a few ticks that only lead to the next one
        while (m_processorList.First is { } head)
        {
            m_processorList.RemoveFirst();
            Logger.Trace("Sequence step - " + head.Value.Method.Name);
            if (!head.Value(this, RunNextProcessor))
                return;
        }
        End();
    }

    /// <summary>Runs the next step; does nothing once the sequencer is destroyed.</summary>
    public void RunNextProcessor()
    {
        if (IsDestroyed)
            return;
        if (m_processorList.Count > 0)
            RunProcessor();
        else
            End();
    }

    /// <summary>Calls the end callback, which may add steps and run them.</summary>
    private void End()
    {
        m_isRunning = false;
        m_endCallback?.Invoke();
    }
}
