namespace OVMod.Engine;

/// <summary>The fades of the one music channel, and the heat that brings in a second layer.</summary>
internal struct MusicDesk
{
    private const float HeatsUpIn = 0.8f, CoolsDownIn = 4, QuietBefore = 8;

    private float _fade, _level, _quiet, _left;

    /// <summary>What was asked for last.</summary>
    public AudioClip? Wanted { get; private set; }

    /// <summary>What is on the channel now; changes to none in between.</summary>
    public AudioClip? Current { get; private set; }

    /// <summary>A piece that does not repeat has come to its end.</summary>
    public bool IsOver { get; private set; }

    public float AskedHeat { get; set; }
    public float Heat { get; private set; }

    public void Ask(AudioClip? clip, float fadeSeconds) => (Wanted, _fade) = (clip, Math.Max(0, fadeSeconds));

    public void Update(float seconds)
    {
        float step = _fade > 0 ? seconds / _fade : 1;
        if (Current != Wanted)
        {
            _level -= step;
            if (Current == null || IsOver || _level <= 0)
            {
                Current = Wanted;
                IsOver = false;
                _left = Current?.Seconds ?? 0;
                _level = _fade > 0 ? 0 : 1;
            }
        }
        else
        {
            _level = Math.Min(1, _level + step);
            _left -= seconds;
            if (Current is { Loops: false } && _left <= 0) IsOver = true;
        }

        if (AskedHeat >= Heat)
        {
            Heat = Math.Min(AskedHeat, Heat + seconds / HeatsUpIn);
            _quiet = 0;
        }
        else if ((_quiet += seconds) > QuietBefore)
        {
            Heat = Math.Max(AskedHeat, Heat - seconds / CoolsDownIn);
        }
    }

    public readonly float LevelOf(int layer) => layer == 0 ? _level : _level * Heat;
}
