/*
 * Tests the mixer's choices without a sound device: Speaker overrides the calls that would reach
 * one and records what is sounding in each slot. A test plays clips, lets time pass through Run,
 * and reads Sounding, Started, Layers or Piece. Many effects are placed with s_range, so that
 * Distances can turn the recorded volumes back into distances and show which sounds were chosen.
 * The last test puts the mixer in AudioMixer.Main, through which an AudioSource on a node reaches
 * it.
 */
using OVMod.Engine;

namespace OVMod.Tests.Engine.Sound;

public class AudioMixerTests
{
    /// <summary>
    /// Volume is ((21 - d) / 20)², so 1 at distance 1 and 0 at 21. A sound at 9 has .36, and
    /// Distances gets 21 - 20 * .6 = 9 back. Another range would need other numbers there.
    /// </summary>
    private static readonly AudioRange s_range = new(1, 21);

    /// <summary>Records what the mixer would send to a sound device.</summary>
    private sealed class Speaker : AudioMixer
    {
        public readonly Dictionary<int, (AudioTake Take, float Volume, float Pan)> Sounding = [];
        public readonly List<AudioTake> Started = [];
        public readonly float[] Layers = new float[2];
        public string Piece = "";

        /// <summary>
        /// The take's own volume is divided out, so tests see only the level the mixer chose. Add
        /// throws if the slot is still in use, which makes a slot started twice fail the test.
        /// </summary>
        protected override void StartSound(int slot, AudioClip clip, AudioTake take, float volume, float pan, float pitch)
        {
            Started.Add(take);
            Sounding.Add(slot, (take, volume / take.Volume, pan));
        }

        protected override void SetSound(int slot, float volume, float pan, float pitch) => Sounding[slot] = (Sounding[slot].Take, volume / Sounding[slot].Take.Volume, pan);
        /// <summary>
        /// Stopping a slot that isn't sounding is an error of the mixer, so it fails the test here.
        /// </summary>
        protected override void StopSound(int slot) => Assert.True(Sounding.Remove(slot));
        protected override void StartMusic(AudioClip? clip) => Piece = clip?.Name ?? "";
        protected override void SetMusic(int layer, float volume) => Layers[layer] = volume;
    }

    private readonly Speaker m_audio = new();

    /// <summary>Effects are quiet unless a test is about a crowd of them.</summary>
    private static AudioClip Clip(string name, AudioKind kind = AudioKind.Effect, bool loops = false, int takes = 1, AudioClip? far = null, float volume = 0.1f) =>
        new(name, kind, loops, [.. Enumerable.Range(1, takes).Select(n => new AudioTake($"{name}-{n}.wav", 1, kind == AudioKind.Effect ? volume : 1))]) { Far = far };

    private void Run(float seconds)
    {
        // Advances in steps of .05, as a game would, and not in one leap. The limit of .001 keeps
        // a rounding rest from adding a step.
        for (; seconds > 0.001f; seconds -= 0.05f)
            m_audio.Update(0.05f);
    }

    [Fact]
    public void A_sound_takes_its_time_and_its_handle_outlives_it()
    {
        var clip = Clip("tap", AudioKind.Interface);
        // A take lasts one second, so at half pitch it lasts two and must still be playing after
        // 1.1 seconds, when the first is over.
        Voice first = m_audio.Play(clip), slow = m_audio.Play(clip, pitch: 0.5f);
        Run(0.9f);
        Assert.True(m_audio.IsPlaying(first));
        Run(0.2f);
        Assert.False(m_audio.IsPlaying(first));
        Assert.True(m_audio.IsPlaying(slow));

        var next = m_audio.Play(clip);
        // The handle of a finished sound must do nothing, even if its slot now belongs to another
        // sound.
        m_audio.Stop(first);
        Assert.True(m_audio.IsPlaying(next));
        Assert.False(m_audio.IsPlaying(default));
    }

    [Fact]
    public void A_crowd_of_effects_gives_way_at_once_and_is_loud_again_soon()
    {
        var engine = Clip("engine", loops: true, volume: 1);
        m_audio.Play(engine, 0.5f);
        Assert.Equal(0.5f, m_audio.Sounding.Values.Single().Volume);

        foreach (var name in (string[])["shot", "hit", "bang"])
            m_audio.Play(Clip(name, volume: 1), 0.7f);
        m_audio.Play(Clip("notice", AudioKind.Interface), 0.7f);
        // No time has passed since the last Play, so the levels must already be lowered. Cutting
        // six characters turns "shot-1.wav" into "shot".
        var levels = m_audio.Sounding.Values.ToDictionary(sound => sound.Take.File[..^6], sound => sound.Volume);
        // Sounds of the interface take no part in this and keep their full .7.
        Assert.Equal(0.7f, levels["notice"]);
        Assert.InRange(levels["engine"], 0.1f, 0.3f);
        // Unreduced, the four effects would add up to .5 + 3 * .7 = 2.6.
        Assert.True(levels["bang"] + levels["shot"] + levels["hit"] + levels["engine"] < 1.35f);
        Assert.Equal(levels["bang"], levels["shot"], 0.001f);

        Run(1.1f);
        // The three one-second effects are over, so only the loop is left, back at its .5.
        Assert.Equal(0.5f, m_audio.Sounding.Values.Single().Volume, 0.001f);
    }

    [Fact]
    public void Of_many_equal_sounds_the_nearest_four_are_heard_and_a_loop_returns()
    {
        AudioClip shot = Clip("shot"), engine = Clip("engine", loops: true);
        foreach (var distance in (int[])[9, 3, 7, 5, 8, 2])
            m_audio.PlayAt(shot, new Vector3(0, 0, distance), s_range);
        // All six count as playing, although only the nearest four get a slot.
        Assert.Equal(6, m_audio.Count(shot));
        Assert.Equal([2, 3, 5, 7], Distances());

        Run(1.1f);
        Assert.Empty(m_audio.Sounding);
        // These loops stand at 2 to 7, so those at 6 and 7 are silent at first.
        Voice[] engines = [.. Enumerable.Range(2, 6).Select(distance => m_audio.PlayAt(engine, new Vector3(0, 0, distance), s_range))];
        Run(3);
        Assert.Equal([2, 3, 4, 5], Distances());
        // At 50 the nearest loop is out of range and gives up its slot. The one at 6 must then be
        // heard, so a silent loop has to stay alive while it waits.
        m_audio.Move(engines[0], new Vector3(0, 0, 50));
        Run(0.1f);
        Assert.Equal([3, 4, 5, 6], Distances());
        m_audio.StopAll(AudioKind.Effect);
        Assert.Empty(m_audio.Sounding);
    }

    /// <summary>The distances of the sounds, computed from their volumes, which fall with the square.</summary>
    private int[] Distances() => [.. m_audio.Sounding.Values.Select(sound => (int)MathF.Round(21 - 20 * MathF.Sqrt(sound.Volume))).Order()];

    [Fact]
    public void Place_gives_side_and_loudness_and_far_away_another_recording()
    {
        m_audio.Listen(new Vector3(10, 0, 0), Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 2)); // looks along +x
        var clip = Clip("cannon", far: Clip("cannon-far"));
        (string Files, float Pan) Hear(Vector3 position)
        {
            // One voice may sound as two recordings, near and far, so a single Stop has to end
            // both.
            var voice = m_audio.PlayAt(clip, position, s_range);
            var heard = m_audio.Sounding.Values.OrderBy(sound => sound.Take.File).ToArray();
            m_audio.Stop(voice);
            Assert.Empty(m_audio.Sounding);
            return (string.Join(' ', heard.Select(sound => sound.Take.File)), heard.Length > 0 ? heard[0].Pan : 0);
        }

        Assert.Equal(("cannon-1.wav", 0), Hear(new Vector3(14, 0, 0)));
        // Looking along +x, the listener has -z on the right, hence the positive pan.
        Assert.InRange(Hear(new Vector3(10, 0, -4)).Pan, 0.5f, 1);
        Assert.InRange(Hear(new Vector3(10, 0, 4)).Pan, -1, -0.5f);
        // At distance 10 both recordings are mixed, at 17 only the far one is left, and at 30 the
        // sound is beyond the range of 21.
        Assert.Equal("cannon-1.wav cannon-far-1.wav", Hear(new Vector3(20, 0, 0)).Files);
        Assert.Equal("cannon-far-1.wav", Hear(new Vector3(27, 0, 0)).Files);
        Assert.Equal("", Hear(new Vector3(40, 0, 0)).Files);

        // An object from a pool starts its sound first and gets its position afterwards.
        var pooled = m_audio.PlayAt(clip, new Vector3(999, 0, 0), s_range);
        // A sound started out of range is silent but must keep its voice, or this move would come
        // too late to make it heard.
        m_audio.Move(pooled, new Vector3(14, 0, 0));
        Run(0.05f);
        Assert.Single(m_audio.Sounding);
    }

    [Fact]
    public void No_take_plays_twice_running_and_kinds_are_muted_apart()
    {
        AudioClip steps = Clip("step", takes: 3), click = Clip("click", AudioKind.Interface);
        for (var i = 0; i < 30; i++)
            m_audio.Play(steps);
        Assert.Equal(3, m_audio.Started.Distinct().Count());
        // Compares each started take with the one after it, in the order in which they reached the
        // device.
        Assert.DoesNotContain(m_audio.Started.Zip(m_audio.Started.Skip(1)), pair => pair.First == pair.Second);

        m_audio.Reset();
        m_audio.Mute(AudioKind.Effect, true);
        m_audio.SetVolume(AudioKind.Interface, 0.5f);
        var step = m_audio.Play(steps);
        m_audio.Play(click);
        // A muted sound goes on at volume 0 and keeps its slot, so it can come back when its kind
        // is no longer muted.
        Assert.True(m_audio.IsPlaying(step));
        Assert.Equal([0, 0.5f], m_audio.Sounding.Values.Select(sound => sound.Volume).Order());
    }

    [Fact]
    public void Music_fades_out_and_in_and_goes_on_when_asked_for_again()
    {
        AudioClip lobby = Clip("lobby", AudioKind.Music, loops: true), end = Clip("end", AudioKind.Music);
        m_audio.PlayMusic(lobby, 1);
        Assert.Equal(("lobby", 0), (m_audio.Piece, m_audio.Layers[0]));
        Run(0.5f);
        // Halfway through a fade of one second the layer is at half of .5, the full level of music
        // here.
        Assert.Equal(0.25f, m_audio.Layers[0], 0.03f);
        // Asking for the piece that is already playing must not begin it anew.
        m_audio.PlayMusic(lobby, 0);
        Run(0.5f);
        Assert.Equal(0.5f, m_audio.Layers[0], 0.01f);

        m_audio.Mute(AudioKind.Music, true);
        m_audio.PlayMusic(end, 1);
        Run(0.8f);
        // Music already names the piece that was asked for, while the device still has the old one
        // until its fade is over. Muted, the layer is at 0, but the fade goes on.
        Assert.Equal(("lobby", end, 0f), (m_audio.Piece, m_audio.Music, m_audio.Layers[0]));
        m_audio.Mute(AudioKind.Music, false);
        Run(0.7f);
        Assert.Equal("end", m_audio.Piece);
        Run(1);
        // This piece doesn't loop and lasts one second, so the device is told to stop.
        Assert.Equal("", m_audio.Piece);

        m_audio.PlayMusic(lobby, 0);
        // With a fade of 0 the level is full at once, without an Update.
        Assert.Equal(("lobby", 0.5f), (m_audio.Piece, m_audio.Layers[0]));
        m_audio.PlayMusic(null, 0);
        Assert.Equal(("", null), (m_audio.Piece, m_audio.Music));
    }

    [Fact]
    public void Heat_brings_the_second_layer_in_at_once_and_lets_it_go_after_quiet_seconds()
    {
        m_audio.PlayMusic(Clip("battle", AudioKind.Music, loops: true, takes: 2), 0);
        Assert.Equal([0.5f, 0], m_audio.Layers);
        m_audio.Heat = 1;
        Run(1);
        Assert.Equal([0.5f, 0.5f], m_audio.Layers);
        m_audio.Heat = 0.4f;
        Run(7);
        // Seven seconds after the heat has dropped, the second layer is still at its peak; five
        // seconds later it has sunk to .4 * .5 = .2.
        Assert.Equal(0.5f, m_audio.Layers[1]);
        Run(5);
        Assert.Equal(0.2f, m_audio.Layers[1], 0.001f);
    }

    [Fact]
    public void Sounds_follow_their_object_and_end_with_it()
    {
        AudioMixer.Main = m_audio;
        Loop.Reset();
        var node = new Node("unit") { Position = new Vector3(0, 0, 5) };
        var source = node.Add<AudioSource>();
        (source.MinDistance, source.MaxDistance, source.Clip) = (1, 21, Clip("engine", loops: true));
        Loop.Frame();
        source.Play();
        source.PlayOnce(Clip("shot"));
        // Both the loop and the single sound start at the node's place and must follow it from
        // there.
        Assert.Equal([5, 5], Distances());
        node.Position = new Vector3(0, 0, 9);
        Loop.Frame();
        Loop.Frame();
        Assert.Equal([9, 9], Distances());
        Assert.True(source.IsPlaying);

        GameTime.Scale = 0; // a pause, in which a loop would be heard without end
        Loop.Frame();
        // An update of zero length lets the mixer apply the pause without using up any of the
        // shot's one second.
        m_audio.Update(0);
        Assert.Equal(["shot-1.wav"], m_audio.Sounding.Values.Select(static sound => sound.Take.File));
        GameTime.Scale = 1;
        Loop.Frame();
        m_audio.Update(0);
        Assert.Equal([9, 9], Distances());

        node.Destroy();
        Loop.Frame();
        Assert.Empty(m_audio.Sounding);
    }
}
