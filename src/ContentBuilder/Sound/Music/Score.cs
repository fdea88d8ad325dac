namespace OVMod.ContentBuilder.Sound.Music;

/// <summary>A note as it is played. `Voice` numbers the notes of a chord from below.</summary>
internal readonly record struct Note(double Beat, double Beats, int Pitch, double Strength, double Level, int Voice);

/// <summary>The part of one instrument. `Db` is its volume compared to the others; the settings are hall, pan and so on.</summary>
internal sealed record Track(string Name, string Instrument, double Db, IReadOnlyDictionary<string, double> Settings, List<Note> Notes)
{
    public double this[string setting, double otherwise = 0] => Settings.GetValueOrDefault(setting, otherwise);

    public int Layer => (int)this["layer", 1];
}

internal sealed record HeldChord(double Beat, double Beats, Chord Chord, int[] Voices);

/// <summary>A piece of music that can be recorded.</summary>
internal sealed class Score
{
    public double Tempo { get; set; } = 120;
    public int Metre { get; set; } = 4;
    public int Bars { get; set; }

    /// <summary>Seconds after the last bar. Null makes the piece a loop.</summary>
    public double? Tail { get; set; }
    public bool Ring => Tail == null;

    public List<Track> Tracks { get; } = [];
    public List<HeldChord> Chords { get; } = [];
    public int Layers => Tracks.Max(track => track.Layer);
}

/// <summary>An error in the text of a score.</summary>
internal sealed class ScoreException(int line, string message) : Exception(message)
{
    public int Line { get; } = line;
}
