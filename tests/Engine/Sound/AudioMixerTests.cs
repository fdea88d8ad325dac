using OVMod.Engine;

namespace OVMod.Tests.Engine.Sound;

public class AudioMixerTests
{
    private static readonly AudioRange s_range = new(1, 21);

    /// <summary>Writes down what a loudspeaker would be told.</summary>
    private sealed class Speaker : AudioMixer
    {
        public readonly Dictionary<int, (AudioTake Take, float Volume, float Pan)> Sounding = [];
        public readonly List<AudioTake> Started = [];
        public readonly float[] Layers = new float[2];
        public string Piece = "";

        protected override void StartSound(int slot, AudioClip clip, AudioTake take, float volume, float pan, float pitch)
        {
            Started.Add(take);
            Sounding.Add(slot, (take, volume, pan));
        }

        protected override void SetSound(int slot, float volume, float pan, float pitch) => Sounding[slot] = (Sounding[slot].Take, volume, pan);
        protected override void StopSound(int slot) => Assert.True(Sounding.Remove(slot));
        protected override void StartMusic(AudioClip? clip) => Piece = clip?.Name ?? "";
        protected override void SetMusic(int layer, float volume) => Layers[layer] = volume;
    }

    private readonly Speaker _audio = new();

    private static AudioClip Clip(string name, AudioKind kind = AudioKind.Effect, bool loops = false, int takes = 1, AudioClip? far = null) =>
        new(name, kind, loops, [.. Enumerable.Range(1, takes).Select(n => new AudioTake($"{name}-{n}.wav", 1, 1))]) { Far = far };

    private void Run(float seconds)
    {
        for (; seconds > 0.001f; seconds -= 0.05f) _audio.Update(0.05f);
    }

    [Fact]
    public void A_sound_takes_its_time_and_its_handle_outlives_it()
    {
        AudioClip clip = Clip("tap", AudioKind.Interface);
        Voice first = _audio.Play(clip), slow = _audio.Play(clip, pitch: 0.5f);
        Run(0.9f);
        Assert.True(_audio.IsPlaying(first));
        Run(0.2f);
        Assert.False(_audio.IsPlaying(first));
        Assert.True(_audio.IsPlaying(slow));

        Voice next = _audio.Play(clip);
        _audio.Stop(first);
        Assert.True(_audio.IsPlaying(next));
        Assert.False(_audio.IsPlaying(default));
    }

    [Fact]
    public void Of_many_equal_sounds_the_nearest_four_are_heard_and_a_loop_returns()
    {
        AudioClip shot = Clip("shot"), engine = Clip("engine", loops: true);
        foreach (int distance in (int[])[9, 3, 7, 5, 8, 2]) _audio.PlayAt(shot, new Vector3(0, 0, distance), s_range);
        Assert.Equal(6, _audio.Count(shot));
        Assert.Equal([2, 3, 5, 7], Distances());

        Run(1.1f);
        Assert.Empty(_audio.Sounding);
        Voice[] engines = [.. Enumerable.Range(2, 6).Select(distance => _audio.PlayAt(engine, new Vector3(0, 0, distance), s_range))];
        Run(3);
        Assert.Equal([2, 3, 4, 5], Distances());
        _audio.Move(engines[0], new Vector3(0, 0, 50));
        Run(0.1f);
        Assert.Equal([3, 4, 5, 6], Distances());
        _audio.StopAll(AudioKind.Effect);
        Assert.Empty(_audio.Sounding);
    }

    /// <summary>Read back from the volume, which falls with the square.</summary>
    private int[] Distances() => [.. _audio.Sounding.Values.Select(sound => (int)MathF.Round(21 - 20 * MathF.Sqrt(sound.Volume))).Order()];

    [Fact]
    public void Place_gives_side_and_loudness_and_far_away_another_recording()
    {
        _audio.Listen(new Vector3(10, 0, 0), Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 2)); // looks along +x
        AudioClip clip = Clip("cannon", far: Clip("cannon-far"));
        (string Files, float Pan) Hear(Vector3 position)
        {
            Voice voice = _audio.PlayAt(clip, position, s_range);
            var heard = _audio.Sounding.Values.OrderBy(sound => sound.Take.File).ToArray();
            _audio.Stop(voice);
            Assert.Empty(_audio.Sounding);
            return (string.Join(' ', heard.Select(sound => sound.Take.File)), heard.Length > 0 ? heard[0].Pan : 0);
        }

        Assert.Equal(("cannon-1.wav", 0), Hear(new Vector3(14, 0, 0)));
        Assert.InRange(Hear(new Vector3(10, 0, -4)).Pan, 0.5f, 1);
        Assert.InRange(Hear(new Vector3(10, 0, 4)).Pan, -1, -0.5f);
        Assert.Equal("cannon-1.wav cannon-far-1.wav", Hear(new Vector3(20, 0, 0)).Files);
        Assert.Equal("cannon-far-1.wav", Hear(new Vector3(27, 0, 0)).Files);
        Assert.Equal("", Hear(new Vector3(40, 0, 0)).Files);

        // An object from a pool starts its sound first and is put in its place afterwards.
        Voice pooled = _audio.PlayAt(clip, new Vector3(999, 0, 0), s_range);
        _audio.Move(pooled, new Vector3(14, 0, 0));
        Run(0.05f);
        Assert.Single(_audio.Sounding);
    }

    [Fact]
    public void No_take_plays_twice_running_and_kinds_are_muted_apart()
    {
        AudioClip steps = Clip("step", takes: 3), click = Clip("click", AudioKind.Interface);
        for (int i = 0; i < 30; i++) _audio.Play(steps);
        Assert.Equal(3, _audio.Started.Distinct().Count());
        Assert.DoesNotContain(_audio.Started.Zip(_audio.Started.Skip(1)), pair => pair.First == pair.Second);

        _audio.Reset();
        _audio.Mute(AudioKind.Effect, true);
        _audio.SetVolume(AudioKind.Interface, 0.5f);
        Voice step = _audio.Play(steps);
        _audio.Play(click);
        Assert.True(_audio.IsPlaying(step));
        Assert.Equal([0, 0.5f], _audio.Sounding.Values.Select(sound => sound.Volume).Order());
    }

    [Fact]
    public void Music_fades_out_and_in_and_goes_on_when_asked_for_again()
    {
        AudioClip lobby = Clip("lobby", AudioKind.Music, loops: true), end = Clip("end", AudioKind.Music);
        _audio.PlayMusic(lobby, 1);
        Assert.Equal(("lobby", 0), (_audio.Piece, _audio.Layers[0]));
        Run(0.5f);
        Assert.Equal(0.25f, _audio.Layers[0], 0.03f);
        _audio.PlayMusic(lobby, 0);
        Run(0.5f);
        Assert.Equal(0.5f, _audio.Layers[0], 0.01f);

        _audio.Mute(AudioKind.Music, true);
        _audio.PlayMusic(end, 1);
        Run(0.8f);
        Assert.Equal(("lobby", end, 0f), (_audio.Piece, _audio.Music, _audio.Layers[0]));
        _audio.Mute(AudioKind.Music, false);
        Run(0.7f);
        Assert.Equal("end", _audio.Piece);
        Run(1);
        Assert.Equal(("", false), (_audio.Piece, _audio.IsMusicPlaying));

        _audio.PlayMusic(lobby, 0);
        Assert.Equal(("lobby", 0.5f), (_audio.Piece, _audio.Layers[0]));
        _audio.PlayMusic(null, 0);
        Assert.Equal(("", null), (_audio.Piece, _audio.Music));
    }

    [Fact]
    public void Heat_brings_the_second_layer_in_at_once_and_lets_it_go_after_quiet_seconds()
    {
        _audio.PlayMusic(Clip("battle", AudioKind.Music, loops: true, takes: 2), 0);
        Assert.Equal([0.5f, 0], _audio.Layers);
        _audio.Heat = 1;
        Run(1);
        Assert.Equal([0.5f, 0.5f], _audio.Layers);
        _audio.Heat = 0.4f;
        Run(7);
        Assert.Equal(0.5f, _audio.Layers[1]);
        Run(5);
        Assert.Equal(0.2f, _audio.Layers[1], 0.001f);
    }

    [Fact]
    public void Sounds_follow_their_object_and_end_with_it()
    {
        AudioMixer.Main = _audio;
        Loop.Reset();
        var node = new Node("unit") { Position = new Vector3(0, 0, 5) };
        var source = node.Add<AudioSource>();
        (source.MinDistance, source.MaxDistance, source.Clip) = (1, 21, Clip("engine", loops: true));
        Loop.Frame();
        source.Play();
        source.PlayOnce(Clip("shot"));
        Assert.Equal([5, 5], Distances());
        node.Position = new Vector3(0, 0, 9);
        Loop.Frame();
        Loop.Frame();
        Assert.Equal([9, 9], Distances());
        Assert.True(source.IsPlaying);
        node.Destroy();
        Loop.Frame();
        Assert.Empty(_audio.Sounding);
    }
}
