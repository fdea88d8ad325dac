namespace OVMod.Window.Render;

/// <summary>
/// Keeps the game playable on weak machines: when picture after picture comes late, the scene is drawn with less effort,
/// then smaller. The interface stays sharp. It never goes back up by itself, which would only flicker.
/// </summary>
internal sealed class Pace
{
    private const double Late = 1 / 18.0;
    private const int Patience = 12;

    private static readonly (Quality Most, float Scale)[] s_steps =
        [(Quality.High, 1), (Quality.Middle, 1), (Quality.Low, 1), (Quality.Low, .75f), (Quality.Low, .55f), (Quality.Low, .4f)];

    private int _step, _late;

    public Quality Most => s_steps[_step].Most;

    /// <summary>Share of the screen's pixels that the scene is drawn with, each way.</summary>
    public float Scale => s_steps[_step].Scale;

    public void Reset() => (_step, _late) = (0, 0);

    /// <summary>True when drawing has to get simpler. A few late pictures are new shaders and models, many in a row a weak machine.</summary>
    public bool Tell(double seconds, Quality drawn)
    {
        _late = seconds > Late ? _late + (seconds > 4 * Late ? 3 : 1) : 0;
        if (_late < Patience || _step == s_steps.Length - 1)
            return false;
        _late = 0;
        if (seconds > 10 * Late) // drawn without a graphics card: straight to what it can do
            _step = Math.Max(_step, Array.FindIndex(s_steps, step => step.Scale < 1) - 1);
        do
            _step++;
        while (_step < s_steps.Length - 1 && s_steps[_step].Scale == 1 && s_steps[_step].Most >= drawn);
        return true;
    }
}
