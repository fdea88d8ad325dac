/*
 * Lets the user pick two teams and starts, watches and ends their fights. When the field reports
 * that it is prepared, the catalogue is filled and a random fight begins; later the buttons change
 * the two lists of picks, which reach the field when OnFight runs. The field's end event starts a
 * routine that slows the game and then restores the chosen speed. Each frame the panel passes the
 * keys to the steered unit and refreshes the clock and the life bars.
 */
using OVMod.Engine.Ui;
using OVMod.Entity;

namespace OVMod.Tools.Arena;

/// <summary>The controls of the arena, to choose the fighters, the game's speed, and the unit to watch or control.</summary>
public sealed class ArenaPanel : Component
{
    private const int MostPicks = 10, WaveSize = 4;
    private const uint Grade = 3, Level = 20;
    /// <summary>
    /// The pace is a factor on the chosen speed; the time is in real seconds.
    /// </summary>
    private const float LastBlowPace = 0.25f, LastBlowTime = 0.9f;

    private static readonly Color s_won = new(0.357f, 0.878f, 0.541f), s_lost = new(1, 0.353f, 0.31f);

    public ArenaField? m_field;
    public ArenaCamera? m_camera;
    public ArenaMarks? m_marks;
    public Node? m_picker, m_keys, m_friendSlots, m_foeSlots, m_slot;
    public OVUIWrapContent? m_list;
    public Label? m_clock, m_result, m_pace;

    private readonly List<ArenaPick> m_friends = [], m_foes = [];
    /// <summary>
    /// Once ShowSides has built them, the first MostPicks entries are friends and the next
    /// MostPicks are foes, so an index tells both side and position.
    /// </summary>
    private readonly List<Node> m_slots = [];
    /// <summary>
    /// The catalogue index that each row shows. FillRow overwrites it when a row is filled again,
    /// so a press picks what the row shows now.
    /// </summary>
    private readonly Dictionary<Node, int> m_rows = [];
    private List<ArenaPick> m_all = [];
    private Actor? m_steered;
    private bool m_addsFoes;
    /// <summary>
    /// The speed chosen with the slider. Slow motion changes only GameTime.Scale, so this value can
    /// restore it.
    /// </summary>
    private float m_usualPace = 1;
    /// <summary>
    /// Starts at -1, which no clock time equals, so the first update writes the clock.
    /// </summary>
    private int m_shownSeconds = -1;

    /// <summary>
    /// The field must be set before this runs, or its events are not heard.
    /// </summary>
    protected override void OnCreate()
    {
        if (m_field is null)
            return;
        m_field.Prepared += ShowCatalogue;
        m_field.Ended += ShowEnd;
    }

    private void ShowCatalogue()
    {
        Audio.Manager.Instance?.PlayMusic("bgm_battle", 1);
        // FillRow reads m_all, so it must be filled before the list is shown.
        m_all = ArenaRoster.All(Grade, Level);
        m_list?.Show(m_all.Count, FillRow);
        var (friends, foes) = ArenaFights.Draw(GameRandom.Range(0, int.MaxValue), Grade, Level);
        m_friends.AddRange(friends);
        m_foes.AddRange(foes);
        OnFight();
    }

    private void FillRow(Node row, int index)
    {
        var pick = m_all[index];
        m_rows[row] = index;
        row.Find("Text")!.Get<Label>()!.Text = pick.Name;
        // Only the first letter keeps its case, so ABC becomes Abc. A mech's vocation must
        // therefore not be empty.
        row.Find("Note")!.Get<Label>()!.Text = pick.IsFoe ? "Foe" : pick.Vocation[..1] + pick.Vocation[1..].ToLowerInvariant();
        ShowPicture(row.Find("Picture")!.Get<Sprite>()!, pick);
    }

    private static void ShowPicture(Sprite sprite, ArenaPick pick)
    {
        sprite.Atlas = Assets.Load<Atlas>(new AssetName("uipack", pick.IsFoe ? "foes" : "units"));
        // Foe pictures are named after the id, while those of mechs take the icon from the
        // character table.
        sprite.Name = pick.IsFoe ? pick.Id : Data.CharacterTable.Instance.Find(pick.Id)?.Icon ?? "";
    }

    // ---------- buttons ----------

    /// <summary>Switches between adding friends and adding foes.</summary>
    public void OnSide() => m_addsFoes = Toggle.Current?.Value ?? false;

    public void OnPick()
    {
        if (Button.Current is not { } button || !m_rows.TryGetValue(button.Node, out var index))
            return;
        // The same kind may be picked repeatedly; a press on a full side adds nothing.
        var side = m_addsFoes ? m_foes : m_friends;
        if (side.Count < MostPicks)
            side.Add(m_all[index]);
        ShowSides();
    }

    public void OnEmpty()
    {
        m_friends.Clear();
        m_foes.Clear();
        // Control is given back before the field removes its units.
        LetGo();
        m_field?.Clear();
        ShowSides();
    }

    public void OnFight()
    {
        LetGo();
        // A Finish routine left from the last fight would otherwise change the speed of this one.
        // It may be stopped in slow motion, so the speed is set again next.
        StopRoutines();
        GameTime.Scale = m_usualPace;
        m_field?.Begin(m_friends, m_foes);
        m_picker?.SetActive(false);
        Tell("", Color.White);
        ShowSides();
    }

    /// <summary>Adds a wave of enemies. They are chosen at random from the kinds on the field.</summary>
    public void OnWave()
    {
        if (m_foes.Count == 0 || m_field is null)
            return;
        // Draws with repetition from the picked foes, so a kind that was picked twice is twice as
        // likely.
        m_field.BringWave([.. Enumerable.Range(0, WaveSize).Select(_ => m_foes[GameRandom.Range(0, m_foes.Count)])]);
        Tell("", Color.White);
    }

    public void OnPicker() => m_picker?.SetActive(!m_picker.ActiveSelf);

    public void OnRanges()
    {
        if (m_marks is not null)
            m_marks.ShowsRanges = Toggle.Current?.Value ?? false;
    }

    public void OnThoughts()
    {
        if (m_marks is not null)
            m_marks.ShowsThoughts = Toggle.Current?.Value ?? false;
    }

    /// <summary>Sets the game's speed from 0.05 to 2; the slider's middle is 1.</summary>
    public void OnPace()
    {
        var share = Slider.Current?.Value ?? 0.5f;
        // The lower half runs up to 1 and the upper half up to 2: 0.25 gives 0.5, 0.75 gives 1.5,
        // and 0.01 is raised from 0.02 to 0.05.
        GameTime.Scale = m_usualPace = share < 0.5f ? Math.Max(0.05f, share * 2) : 1 + (share - 0.5f) * 2;
        if (m_pace is not null)
            m_pace.Text = Utils.Format("{0:0.00}", GameTime.Scale);
    }

    /// <summary>Called by a portrait. Follows its unit with the camera or, while the list of fighters is open, removes it from its side.</summary>
    public void OnSlot()
    {
        if (Button.Current is not { } button || m_slots.IndexOf(button.Node) is not (>= 0 and var at))
            return;
        // Slot 12, for example, is the foe at position 2.
        var isFoe = at >= MostPicks;
        var index = at % MostPicks;
        if (m_picker is { ActiveSelf: true })
        {
            var side = isFoe ? m_foes : m_friends;
            if (index < side.Count)
                side.RemoveAt(index);
            ShowSides();
        }
        else if (m_camera is not null && UnitAt(isFoe, index) is { } unit)
            m_camera.Chosen = m_camera.Chosen == unit ? null : unit;
    }

    /// <summary>Gives the player control of the followed unit, or of the first one. A second call ends that.</summary>
    public void OnSteer()
    {
        if (m_steered.Alive())
        {
            LetGo();
            return;
        }
        if (m_field is null || m_camera is null)
            return;
        // A followed foe cannot be steered; the first standing friend is taken instead.
        var unit = m_camera.Chosen is { } chosen && m_field.Friends.Contains(chosen) ? chosen : m_field.Friends.FirstOrDefault(ArenaField.IsStanding);
        if (unit is null)
            return;
        m_camera.Chosen = m_steered = unit;
        unit.SetControlType(ControlType.MANUAL);
        m_keys?.SetActive(true);
    }

    /// <summary>
    /// Also ends plain following, and does no harm when nobody is steered. The weapon is stopped
    /// here because Steer will no longer see the release of the Space key.
    /// </summary>
    private void LetGo()
    {
        if (m_steered.Alive())
        {
            m_steered.ActiveWeapon(false);
            m_steered.SetControlType(ControlType.AI);
        }
        m_steered = null;
        if (m_camera is not null)
            m_camera.Chosen = null;
        m_keys?.SetActive(false);
    }

    // ---------- each frame ----------

    protected override void OnUpdate()
    {
        if (m_field is null)
            return;
        // Checked before Steer, so that a fallen unit gets no orders.
        if (m_steered is not null && !ArenaField.IsStanding(m_steered))
            LetGo();
        if (m_steered is not null)
            Steer(m_steered);
        var seconds = (int)m_field.Seconds;
        // Written only when the whole second changes; 75 seconds show as 1:15.
        if (seconds != m_shownSeconds && m_clock is not null)
            UI.NumberLabels.SetNumbers(m_clock, "{0}:{1:00}", (m_shownSeconds = seconds) / 60, seconds % 60);
        // Without a standing unit the bar is empty during a fight, and full outside one.
        for (var i = 0; i < m_slots.Count; i++)
            if (m_slots[i].ActiveSelf && m_slots[i].GetBelow<ProgressBar>() is { } bar)
                bar.Value = UnitAt(i >= MostPicks, i % MostPicks) is { MaxLife: > 0 } unit ? unit.Life / (float)unit.MaxLife : m_field.IsFighting ? 0 : 1;
    }

    /// <summary>
    /// Position n among the picks is read as unit n of the field, so both lists must keep the same
    /// order.
    /// </summary>
    private Actor? UnitAt(bool isFoe, int index)
    {
        var units = isFoe ? m_field!.Foes : m_field!.Friends;
        return index < units.Count && ArenaField.IsStanding(units[index]) ? units[index] : null;
    }

    private void Steer(Actor unit)
    {
        var way = new Vector3(Axis(Key.D, Key.A), 0, Axis(Key.W, Key.S));
        // Normalizing makes diagonal movement no faster than straight movement; a zero vector has
        // no direction and is left out. The keys are relative to the camera's yaw.
        if (way != Vector3.Zero)
            way = Vector3.Normalize(Vector3.Transform(way, Angles.FromEuler(0, m_camera?.m_yaw ?? 0, 0)));
        unit.Move(way);
        if (Keyboard.WentDown(Key.Space))
            unit.ActiveWeapon(true);
        if (Keyboard.WentUp(Key.Space))
            unit.ActiveWeapon(false);
        // A friend can be of a foe kind; a unit that is no Entity.Character has only movement and
        // its weapon here.
        if (unit is not Entity.Character mech)
            return;
        if (Keyboard.WentDown(Key.Shift))
            mech.InvokeCharacteristic(way);
        if (Keyboard.WentUp(Key.Shift))
            mech.CancelCharacteristic();
        var techniques = unit.Node.GetBelow<TechBooster>(true)?.Techniques;
        // The first technique is on key 1, the second on key 2. Without a booster the count is
        // null, and the loop does not run.
        for (var i = 0; i < techniques?.Count; i++)
            if (Keyboard.WentDown(Key.D1 + i))
                unit.ActivateTechnique(techniques[i], true);

        static float Axis(Key more, Key less) => (Keyboard.IsDown(more) ? 1 : 0) - (Keyboard.IsDown(less) ? 1 : 0);
    }

    private void ShowEnd(ArenaOutcome outcome)
    {
        Tell(outcome.Winner switch { 1 => "Friends win", -1 => "Foes win", _ => "Time is up" }, outcome.Winner > 0 ? s_won : outcome.Winner < 0 ? s_lost : Color.White);
        LetGo();
        // Two Finish routines at once would both set the speed.
        StopRoutines();
        Run(Finish(outcome));
    }

    /// <summary>Shows the last hit in slow motion, then the winners' victory animation.</summary>
    private IEnumerator<Wait> Finish(ArenaOutcome outcome)
    {
        GameTime.Scale = m_usualPace * LastBlowPace;
        // Real time, because game time would stretch the wait by the slow motion itself. At speed
        // 1, about 0.23 seconds of the game pass.
        yield return Wait.RealSeconds(LastBlowTime);
        GameTime.Scale = m_usualPace;
        yield return Wait.Seconds(1);
        // No celebration after a draw, or when another fight has begun during the waits.
        if (outcome.Winner == 0 || m_field is not { IsFighting: false } field)
            yield break;
        foreach (var unit in outcome.Winner > 0 ? field.Friends : field.Foes)
            if (ArenaField.IsStanding(unit))
                unit.PlayVictoryAction(null, false);
    }

    private void Tell(string text, Color color)
    {
        if (m_result is null)
            return;
        m_result.Text = text;
        m_result.Color = color;
    }

    /// <summary>Shows the portraits of both sides, friends to the left of the clock and enemies to the right.</summary>
    private void ShowSides()
    {
        if (m_slot is null || m_friendSlots is null || m_foeSlots is null)
            return;
        // Built once and then reused. Slot 12 goes to the foes with a distance of 2 * 46 = 92.
        while (m_slots.Count < MostPicks * 2)
        {
            var isFoe = m_slots.Count >= MostPicks;
            var copy = m_slot.Clone(isFoe ? m_foeSlots : m_friendSlots);
            var place = copy.Get<Widget>()!;
            var away = m_slots.Count % MostPicks * 46f;
            if (isFoe)
                place.Left = away;
            else
                place.Right = away;
            m_slots.Add(copy);
        }
        for (var i = 0; i < m_slots.Count; i++)
        {
            var side = i >= MostPicks ? m_foes : m_friends;
            var index = i % MostPicks;
            m_slots[i].SetActive(index < side.Count);
            if (index < side.Count)
                ShowPicture(m_slots[i].Find("Picture")!.Get<Sprite>()!, side[index]);
        }
    }

    /// <summary>
    /// The scale belongs to the whole game and would outlast the panel.
    /// </summary>
    protected override void OnDestroy() => GameTime.Scale = 1;
}
