namespace OVMod.Engine;

/// <summary>Decides which sounds are heard and how loud. It makes no sound itself: a loudspeaker overrides the protected methods.</summary>
public class AudioMixer : IAudio
{
    /// <summary>How many sounds play at once, and how many of them from one clip.</summary>
    public const int MostVoices = 64, MostOfOneClip = 4;

    /// <summary>The volume of the whole mix, which leaves room for a fight above the music.</summary>
    public const float MasterVolume = 0.63f;

    /// <summary>
    /// How loud effects may be together: beyond it all of them give way, so that a crowded fight stays 6 dB below full scale.
    /// A blow counts less with each moment since it began, and they are back at their volume within RoomReturns seconds.
    /// </summary>
    private const float Crowd = 0.66f, BlowSeconds = 0.2f, RoomReturns = 0.5f;

    /// <summary>By how much a sound that is panned to one side is louder there than one in the middle.</summary>
    private const float LoudSide = 0.45f;

    private const float MusicVolume = 0.5f, PitchSpread = 0.03f, Unheard = 0.001f, LatestStart = 0.15f;

    private enum Part { Whole, Near, Far }

    private struct Channel
    {
        public AudioClip? Clip;
        public AudioTake Take;
        public int Number, Partner;
        public Part Part;
        public bool HasPlace, IsSounding, HasSounded;
        public Vector3 Position;
        public AudioRange Range;
        public float Volume, Pitch, Spread, Left, Distance;
        /// <summary>How loud it is, on its louder side, when no others are.</summary>
        public float Loudness;
    }

    private readonly Channel[] m_channels = new Channel[MostVoices];
    private readonly float[] m_volumes = new float[3];
    private readonly bool[] m_muted = new bool[3];
    private readonly Random m_random = new(1);
    private MusicDesk m_desk;
    private AudioClip? m_sounding;
    private Vector3 m_ears;
    private Quaternion m_facing = Quaternion.Identity;
    private int m_started;
    /// <summary>The share of their volume that effects have in the present crowd.</summary>
    private float m_room = 1;

    public AudioMixer() => ResetVolumes();

    /// <summary>The game's sound. Silent until the window puts its loudspeaker here.</summary>
    public static IAudio Main { get; set; } = new AudioMixer();

    public void SetVolume(AudioKind kind, float volume) => m_volumes[(int)kind] = Math.Clamp(volume, 0, 1);
    public void Mute(AudioKind kind, bool muted) => m_muted[(int)kind] = muted;

    public AudioClip? Music => m_desk.Wanted;

    public float Heat
    {
        get => m_desk.Heat;
        set => m_desk.AskedHeat = Math.Clamp(value, 0, 1);
    }

    public void PlayMusic(AudioClip? clip, float fadeSeconds)
    {
        if (clip == m_desk.Wanted)
            return;
        m_desk.Ask(clip, fadeSeconds);
        UpdateMusic(0);
    }

    public void Listen(Vector3 position, Quaternion rotation) => (m_ears, m_facing) = (position, rotation);

    public Voice Play(AudioClip clip, float volume = 1, float pitch = 1) =>
        Start(clip, Part.Whole, default, null, volume, pitch);

    public Voice PlayAt(AudioClip clip, Vector3 position, AudioRange range, float volume = 1, float pitch = 1)
    {
        if (clip.Far == null)
            return Start(clip, Part.Whole, position, range, volume, pitch);
        var near = Start(clip, Part.Near, position, range, volume, pitch);
        var far = Start(clip.Far, Part.Far, position, range, volume, pitch);
        if (IsPlaying(near) && IsPlaying(far))
            m_channels[near.Slot].Partner = far.Number;
        return near;
    }

    public bool IsPlaying(Voice voice) => voice.Number > 0 && m_channels[voice.Slot].Number == voice.Number && m_channels[voice.Slot].Clip != null;

    public void Move(Voice voice, Vector3 position)
    {
        if (!IsPlaying(voice))
            return;
        m_channels[voice.Slot].Position = position;
        if (Partner(voice) is { } partner)
            Move(partner, position);
    }

    public void Change(Voice voice, float volume, float pitch)
    {
        if (!IsPlaying(voice))
            return;
        m_channels[voice.Slot].Volume = volume;
        m_channels[voice.Slot].Pitch = pitch;
        if (Partner(voice) is { } partner)
            Change(partner, volume, pitch);
    }

    public void Stop(Voice voice)
    {
        if (!IsPlaying(voice))
            return;
        if (Partner(voice) is { } partner)
            Stop(partner);
        End(voice.Slot);
    }

    public void StopAll(AudioKind kind)
    {
        if (kind == AudioKind.Music)
            PlayMusic(null, 0);
        for (var slot = 0; slot < MostVoices; slot++)
            if (m_channels[slot].Clip?.Kind == kind)
                End(slot);
    }

    public int Count(AudioClip clip)
    {
        var count = 0;
        foreach (ref readonly var channel in m_channels.AsSpan())
            if (channel.Clip == clip)
                count++;
        return count;
    }

    public virtual void Reset()
    {
        foreach (var kind in Enum.GetValues<AudioKind>())
            StopAll(kind);
        m_desk = default;
        Array.Clear(m_muted);
        ResetVolumes();
        Listen(Vector3.Zero, Quaternion.Identity);
    }

    public virtual void Update(float seconds)
    {
        UpdateMusic(seconds);
        m_room = Math.Min(Room(), m_room + seconds / RoomReturns);
        for (var slot = 0; slot < MostVoices; slot++)
        {
            ref var channel = ref m_channels[slot];
            if (channel.Clip == null)
                continue;
            channel.Left -= seconds * channel.Pitch * channel.Spread;
            if (channel is { Left: <= 0, Clip.Loops: false })
                End(slot);
            else
                Mix(slot);
        }
    }

    /// <param name="pan">-1 left to 1 right</param>
    protected virtual void StartSound(int slot, AudioClip clip, AudioTake take, float volume, float pan, float pitch) { }

    protected virtual void SetSound(int slot, float volume, float pan, float pitch) { }

    protected virtual void StopSound(int slot) { }

    /// <summary>Starts all layers of a piece together, or ends the music.</summary>
    protected virtual void StartMusic(AudioClip? clip) { }

    protected virtual void SetMusic(int layer, float volume) { }

    private void ResetVolumes()
    {
        Array.Fill(m_volumes, 1);
        SetVolume(AudioKind.Music, MusicVolume);
    }

    private float VolumeOf(AudioKind kind) => m_muted[(int)kind] ? 0 : m_volumes[(int)kind];

    private void UpdateMusic(float seconds)
    {
        m_desk.Update(seconds);
        var now = m_desk.IsOver ? null : m_desk.Current;
        if (m_sounding != now)
            StartMusic(m_sounding = now);
        for (var layer = 0; layer < now?.Takes.Count; layer++)
            SetMusic(layer, m_desk.LevelOf(layer) * now.Takes[layer].Volume * VolumeOf(AudioKind.Music));
    }

    private Voice? Partner(Voice voice)
    {
        var number = m_channels[voice.Slot].Partner;
        for (var slot = 0; number > 0 && slot < MostVoices; slot++)
            if (m_channels[slot].Number == number)
                return new Voice(slot, number);
        return null;
    }

    private Voice Start(AudioClip clip, Part part, Vector3 position, AudioRange? range, float volume, float pitch)
    {
        var slot = FreeSlot();
        if (slot < 0 || clip.Takes.Count == 0)
            return default;
        var spread = clip.Kind == AudioKind.Effect ? 1 + PitchSpread * (2 * m_random.NextSingle() - 1) : 1;
        var take = clip.NextTake(m_random);
        m_channels[slot] = new Channel
        {
            Clip = clip,
            Take = take,
            Number = ++m_started,
            Part = part,
            HasPlace = range != null,
            Position = position,
            Range = range ?? default,
            Volume = volume,
            Pitch = pitch,
            Spread = spread,
            Left = take.Seconds,
        };
        Mix(slot);
        return new Voice(slot, m_started);
    }

    /// <summary>Finds a free slot, or frees that of an inaudible sound that does not loop; -1 when there is none.</summary>
    private int FreeSlot()
    {
        var silent = -1;
        for (var slot = 0; slot < MostVoices; slot++)
        {
            if (m_channels[slot].Clip == null)
                return slot;
            if (m_channels[slot] is { IsSounding: false, Clip.Loops: false })
                silent = slot;
        }
        if (silent >= 0)
            End(silent);
        return silent;
    }

    private void Mix(int slot)
    {
        ref var channel = ref m_channels[slot];
        var clip = channel.Clip!;
        float volume = channel.Volume * channel.Take.Volume, pan = 0;
        if (channel.HasPlace)
        {
            var heard = Hearing.At(m_ears, m_facing, channel.Position, channel.Range);
            (var near, var far) = Hearing.Shares(heard.Distance);
            volume *= channel.Part switch { Part.Near => near * heard.Volume, Part.Far => far, _ => heard.Volume };
            pan = heard.Pan;
            channel.Distance = Vector3.Distance(m_ears, channel.Position);
        }
        var isHeard = volume > Unheard;
        volume *= VolumeOf(clip.Kind);
        channel.Loudness = volume * (1 + LoudSide * MathF.Abs(pan));
        if (clip.Kind == AudioKind.Effect)
            volume *= m_room;
        if (channel.IsSounding)
        {
            if (clip.Loops && !isHeard)
                Silence(slot);
            else
                SetSound(slot, volume, pan, channel.Pitch * channel.Spread);
        }
        // An effect that was out of earshot when it began stays silent, even if it comes nearer. LatestStart allows for objects
        // that are put in place right after their sound has started. A loop starts whenever it is near enough.
        else if (isHeard && (clip.Loops || !channel.HasSounded && channel.Take.Seconds - channel.Left < LatestStart) && MakeRoom(slot))
        {
            channel.IsSounding = channel.HasSounded = true;
            StartSound(slot, clip, channel.Take, volume, pan, channel.Pitch * channel.Spread);
            MakeWay();
        }
    }

    /// <summary>The share of their volume that effects may have together.</summary>
    private float Room()
    {
        var power = 0f;
        foreach (ref readonly var channel in m_channels.AsSpan())
        {
            if (!channel.IsSounding || channel.Clip?.Kind != AudioKind.Effect)
                continue;
            var now = channel.Clip.Loops ? channel.Loudness : channel.Loudness * MathF.Exp((channel.Left - channel.Take.Seconds) / BlowSeconds);
            power += now * now;
        }
        return power > Crowd * Crowd ? Crowd / MathF.Sqrt(power) : 1;
    }

    /// <summary>Lowers all effects at once when one has just begun that is too much for the others.</summary>
    private void MakeWay()
    {
        var room = Room();
        if (room >= m_room)
            return;
        m_room = room;
        for (var slot = 0; slot < MostVoices; slot++)
            if (m_channels[slot] is { IsSounding: true, Clip.Kind: AudioKind.Effect })
                Mix(slot);
    }

    /// <summary>
    /// Limits how many sounds of one clip are heard at once: the nearest, or the newest at equal distance. False when this
    /// one stays silent.
    /// </summary>
    private bool MakeRoom(int slot)
    {
        var clip = m_channels[slot].Clip;
        int count = 0, least = -1;
        for (var other = 0; other < MostVoices; other++)
        {
            ref var channel = ref m_channels[other];
            if (channel.Clip != clip || !channel.IsSounding)
                continue;
            count++;
            if (least < 0 || channel.Distance > m_channels[least].Distance
                || channel.Distance == m_channels[least].Distance && channel.Number < m_channels[least].Number)
                least = other;
        }
        if (count < MostOfOneClip)
            return true;
        // A loop must be clearly nearer: otherwise two at about the same distance would keep replacing each other.
        var distance = m_channels[slot].Distance * (clip!.Loops ? 1.2f : 1);
        if (distance > m_channels[least].Distance || clip.Loops && distance == m_channels[least].Distance)
            return false;
        Silence(least);
        return true;
    }

    private void Silence(int slot)
    {
        if (!m_channels[slot].IsSounding)
            return;
        m_channels[slot].IsSounding = false;
        StopSound(slot);
    }

    private void End(int slot)
    {
        Silence(slot);
        m_channels[slot].Clip = null;
    }
}
