namespace OVMod.Engine;

/// <summary>A running routine: a handle to stop it or to wait for its end.</summary>
public sealed class Routine
{
    internal Component? Owner;
    internal IEnumerator<Wait>? Steps;
    internal Wait Now;
    internal double Due;
    internal int StartedIn;

    public bool IsDone { get; internal set; }

    public void Stop()
    {
        if (IsDone)
            return;
        IsDone = true;
        Steps?.Dispose();
        Steps = null;
    }
}
