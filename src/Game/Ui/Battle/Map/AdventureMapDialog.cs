/*
 * Keeps the campaign map's current episode, difficulty and stage, and shows titles, badges and
 * buttons to match. OnEnable loads the play records if necessary, then PrepareStageList picks the
 * first stage and SetEpisode starts ChangePlanet, which ends by handing a place to
 * OnOpenStageInfoPanel. Touches, the wheel, the stage buttons and OnGo lead to that same method,
 * which selects a new stage and opens a repeated one. m_curEpisode is the data row and
 * m_curEpisodeInfo the entry of m_episodeTable; the row has to be set before the two-argument
 * SetEpisode runs, because ChangePlanet reads it.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>
/// The campaign's map: an episode's planet with its stages. The first touch of a stage turns the planet to it; the second
/// one opens its deck.
/// </summary>
public partial class AdventureMapDialog : Dialog, IScrollable
{
    /// <summary>An episode in the list of the screen.</summary>
    public sealed class Episode
    {
        /// <summary>
        /// Has to equal the entry's position in m_episodeTable, since the previous and next buttons
        /// use it as an array index.
        /// </summary>
        public int m_index;
        /// <summary>
        /// The episode's id. It finds the data row and also forms the text ids and the name of the
        /// icon.
        /// </summary>
        public string m_name = "";
        public Engine.Templates.NodeTemplate? m_planetPrefab;
    }

    private const string Deck = "DECK_PVE_ADVENTURE_DIALOG";
    private const float PrepareDelay = 0.1f;
    private const int BadgesOfStage = 3;

    private Label? m_labelEpisodeTitle, m_labelEpisodeComment, m_curBadgeCount, m_badgeSum;
    private Sprite? m_spriteEpisode;
    private Episode[] m_episodeTable = [];
    private Button? m_buttonPrevEpisode, m_buttonNextEpisode, m_buttonPrevStage, m_buttonNextStage;
    private ProgressBar? m_badgeSlider;
    private AchievementInfo[] m_achievementsInfo = [];
    private Node? m_badgeNotiObject;
    private Node[] m_diffTypes = [];
    private StageInfo? m_stageInfo;
    private StageBriefing? m_briefing;
    private Panel[] m_subPanels = [];

    /// <summary>Opens the selected stage's deck. While the stage cannot be played yet, the guide stands in its place and says why.</summary>
    private Button? m_enterButton;
    private Node? m_lockedGuide;

    /// <summary>
    /// 0 is normal, 1 is HARD and 2 is HELL. It is also the index into m_diffTypes.
    /// </summary>
    private int m_curDiffLevel;
    private Episode? m_curEpisodeInfo;
    private Data.Episode? m_curEpisode;
    /// <summary>
    /// m_initStage is the stage to open the map with. m_curStage is the selected one; while it is
    /// null, the next call of OnOpenStageInfoPanel selects a stage and cannot open a deck.
    /// </summary>
    private Stage? m_initStage, m_curStage;
    /// <summary>
    /// True once PrepareStageList has chosen a stage. StopChange resets it, so that an interrupted
    /// map is prepared again.
    /// </summary>
    private bool m_isPrepared;

    /// <summary>The stage that is selected when the map opens next. It is cleared then.</summary>
    public static Stage? ReservedStage { get; set; }

    // ---------- buttons ----------

    public void OnPrevEpisode()
    {
        if (m_curEpisodeInfo is { m_index: > 0 } current)
            SetEpisode(m_episodeTable[current.m_index - 1].m_name);
    }

    public void OnNextEpisode()
    {
        if (m_curEpisodeInfo is not { } current || current.m_index + 1 >= m_episodeTable.Length)
            return;
        var next = m_episodeTable[current.m_index + 1].m_name;
        // The next episode opens only if its first stage is playable at the current difficulty.
        // Otherwise the notice names the current episode, the one still to be finished.
        if (FirstStage(next, m_curDiffLevel) is { } first && PlayRecordManager.IsPlayable(first))
            SetEpisode(next);
        else
            DialogManager.Notice("CAN_NOT_PLAY_NEXT_EPISODE", null, TextTable.Localization(current.m_name));
    }

    /// <summary>Called by the planet buttons, whose objects have the names of the episodes' ids.</summary>
    public void OnSelectedPlanet(object? planet) => SetEpisode(NameOf(planet));

    public void OnSelectedDiffLevel(object? level)
    {
        var difficulty = NameOf(level) switch { "HELL" => 2, "HARD" => 1, _ => 0 };
        // The first stage of EARTH stands for the whole difficulty: if it is playable, the
        // difficulty is open.
        if (FirstStage("EARTH", difficulty) is { } first && PlayRecordManager.IsPlayable(first))
            SetDifficult(difficulty);
        else
            GuideDialog.Explain(difficulty == 2 ? "OV_MESSAGE_PREPARE_TO_UPDATE2" : "DIFFICULT_GUIDE_MESSAGE");
    }

    public void OnSelectedEpisodeInfo()
    {
        if (m_curEpisode is { } episode)
            DialogManager.Open<GuideDialog>("COMMON_GUIDE_DIALOG")?.SetSimpleMessage($"EPISODE_{episode.Id}_COMMENT");
    }

    /// <summary>Called by the slot of an achievement. Claims its reward if that is ready, else opens the list of achievements.</summary>
    public void OnSelectedBadgeAchievement(object? slot)
    {
        if ((slot as Node)?.GetAbove<AchievementInfo>()?.Instance is { IsCompletion: true } ready)
            AchievementManager.Instance!.Claim(ready, answer =>
            {
                if (answer.DataAsset is { } reward)
                    RewardDialog.Open(TextTable.Localization("BADGE_COLLECT_REWARD"), reward);
            });
        else if (m_curEpisode is { } episode)
            DialogManager.Open<PvEAchievementsDialog>("PVE_ACHIEVEMENTS_DIALOG")?.SetFilter(episode.Id, m_curDiffLevel, false);
    }

    public void OnStageEnter()
    {
        if (m_curStage is { } stage)
            (DialogManager.Open(Deck) as DeckDialog)?.SetStageInfo(stage);
    }

    /// <summary>Called when a stage of the planet is touched.</summary>
    public void OnOpenStageInfoPanel(PlanetPointer pointer)
    {
        if (pointer.Stage is not { } stage)
            return;
        // Stages are compared by id, so a second call for the selected stage opens its deck. Code
        // that only wants to select a stage again must clear m_curStage first, as ChangePlanet and
        // SetDifficult do.
        if (m_curStage?.Id == stage.Id)
        {
            if (PlayRecordManager.IsPlayable(stage))
                OnStageEnter();
            else
                DialogManager.Message("CAN_NOT_ENTER_STAGE");
            return;
        }
        m_curStage = stage;
        // The old mark is switched off before the new one is switched on. After a change of
        // difficulty both can be the same place, and the reverse order would leave it off.
        m_curPointer.OrNull()?.Activate(false);
        m_curPointer = pointer;
        pointer.Activate(true);
        m_stageInfo.OrNull()?.SetInfo(stage);
        m_briefing.OrNull()?.Show(stage);
        var isPlayable = PlayRecordManager.IsPlayable(stage);
        m_enterButton.Reveal(isPlayable);
        m_lockedGuide.Reveal(!isPlayable);
        // Points follow the route, so the first place has no previous stage and the last no next
        // one. A planet with a single place, or none, disables both buttons.
        var points = m_planetController.OrNull()?.Points ?? [];
        m_buttonPrevStage.Allow(points is [var first, ..] && first != pointer);
        m_buttonNextStage.Allow(points is [.., var last] && last != pointer);
        RotateToPoint(pointer);
    }

    public void OnPrevStage() => StepStage(-1);

    public void OnNextStage() => StepStage(1);

    /// <summary>Called when the mouse wheel turns over a stage's mark or a plate of the screen.</summary>
    public bool OnScroll(Vector2 notches)
    {
        // Only the direction counts: a positive value goes one stage back, however many notches
        // were turned.
        StepStage(-Math.Sign(notches.Y));
        return true;
    }

    /// <summary>Selects the stage that lies so many places further along the route.</summary>
    private void StepStage(int step)
    {
        // OnUpdate calls this in each frame, mostly with 0. Without the check, a step of 0 would
        // pass on the selected place again and open its deck.
        if (step == 0 || !m_planetController.Alive() || !m_curPointer.Alive())
            return;
        var points = m_planetController.Points;
        // Past either end there is no element and the selection stays. From the first place, for
        // example, a step of -1 gives index -1 and thus null.
        if (points.ElementAtOrDefault(Array.IndexOf(points, m_curPointer) + step) is { } next)
            OnOpenStageInfoPanel(next);
    }

    /// <summary>
    /// This only sets the target angle; the controller turns the planet there over the following
    /// frames.
    /// </summary>
    private void RotateToPoint(PlanetPointer pointer) => m_planetController.OrNull()?.RotateTo(m_planetController!.AngleTo(pointer));

    /// <summary>Called by the button beside the planet. Opens the deck of the selected stage.</summary>
    public void OnGo()
    {
        // Passing the selected place again acts as its second touch, including the message for a
        // stage that is not playable.
        if (m_curPointer.Alive())
            OnOpenStageInfoPanel(m_curPointer);
    }

    public override void OnBack()
    {
        // The map cannot be left while progress is shown, which includes the change of planets.
        if (ProgressDialog.IsVisible)
            return;
        Scene.Play.Stage = null;
        base.OnBack();
    }

    // ---------- which stage to show first ----------

    /// <summary>Returns the reserved stage, the one played last or, if that one is new, the stage after it.</summary>
    public static Stage? GetAvailableStage()
    {
        // Reading the reservation uses it up, so a second call falls back to the play records.
        if (ReservedStage is { } reserved)
        {
            ReservedStage = null;
            return reserved;
        }
        var last = StageTable.Instance.Find(PlayRecordManager.LastRecordId);
        // The following stage is chosen only if the last one is completed and the following one is
        // not. If stage 3 was replayed and 4 is already completed, the result is 3. Without any
        // record it is the first PVE stage.
        if (last is not null && PlayRecordManager.IsCompleted(last)
            && StageTable.Instance.NextStage(last) is { } next && !PlayRecordManager.IsCompleted(next))
            return next;
        return last ?? StageTable.Instance.GetFirstStage("PVE", "");
    }

    public void PrepareStageList()
    {
        if (m_isPrepared)
            return;
        if (ReservedStage is { } reserved && !PlayRecordManager.IsPlayable(reserved))
            ReservedStage = null; // the server has not sent which stages are open
        // A stage chosen earlier is kept, so preparing again after StopChange opens the same one
        // although its reservation is used up.
        m_initStage ??= GetAvailableStage();
        if (m_initStage is not { } stage)
            return;
        m_isPrepared = true;
        // The planet turns with the first attachment point of the display group. Without one the
        // pivot is null and the controller does not turn.
        m_planetRotatePivot = DisplayGroup.Current?.m_attachInfo is [{ m_transform: { } first }, ..] ? first : null;
        m_curDiffLevel = stage.Diff;
        ShowDifficulty();
        // Has to come before the next two calls, because the badge count and the new planet's
        // controller both read the row.
        m_curEpisode = EpisodeTable.Instance.Find(stage.Episode);
        UpdateGradeCollection();
        SetEpisode(stage.Episode, stage);
    }

    // ---------- episode and difficulty ----------

    private void SetEpisode(string episode)
    {
        // An unknown episode is turned away here, before any state has changed.
        if (m_curEpisodeInfo?.m_name == episode || EpisodeTable.Instance.Find(episode) is not { } row)
            return;
        m_curEpisode = row;
        SetEpisode(episode, StageTable.Instance.GetFirstStage(row, m_curDiffLevel));
    }

    private void SetEpisode(string episode, Stage? stage)
    {
        if (m_curEpisodeInfo?.m_name == episode)
            return;
        m_curEpisodeInfo = Array.Find(m_episodeTable, info => info.m_name == episode);
        if (m_curEpisodeInfo is null)
            return;
        m_labelEpisodeTitle.Print(TextTable.Localization(episode));
        m_labelEpisodeComment.Print(TextTable.Localization(episode + "_COMMENT"));
        m_spriteEpisode.OrNull()?.Name = "ZIB_SYSTEM_PLANET_ICON_" + episode;
        // The routine is kept so that StopChange can end it when the map is hidden or closed.
        m_change = Run(ChangePlanet(m_curEpisodeInfo, stage));
    }

    private void SetDifficult(int difficulty)
    {
        if (m_curDiffLevel == difficulty || m_curEpisode is not { } episode)
            return;
        OVFadeController.FadeIn(0.5f);
        m_curDiffLevel = difficulty;
        if (Button.Current is not null)
            DialogManager.Notification($"OV_DIFF_{difficulty switch { 2 => "HELL", 1 => "HARD", _ => "NORMAL" }}_COMMENT", 1.5f);
        var first = StageTable.Instance.GetFirstStage(episode, difficulty);
        // The first stage is to be selected below. If it were still the current one, the call
        // would open its deck instead.
        m_curStage = null;
        if (m_planetController.Alive())
        {
            // The places need their new stages first, because Build searches them. The controller
            // takes the difficulty of its stage list from the stage passed in.
            m_planetController.SetEpisode(episode, first);
            m_planetController.UpdateDifficulty(difficulty);
            if (m_planetController.Build(first) is { } pointer)
                OnOpenStageInfoPanel(pointer);
        }
        ShowDifficulty();
        UpdateGradeCollection();
    }

    private void ShowDifficulty()
    {
        for (var i = 0; i < m_diffTypes.Length; i++)
            m_diffTypes[i].SetActive(i == m_curDiffLevel);
        // The tint stays on the display group's sky material, which is why OnDisable sets it back
        // to white.
        TintSky(m_curDiffLevel switch { 2 => new Color(1, 0.35f, 0.3f), 1 => new Color(1, 0.9f, 0.45f), _ => Color.White });
    }

    private void UpdateGradeCollection()
    {
        if (m_curEpisode is not { } episode)
            return;
        var count = PlayRecordManager.CalculateGradeCount(episode.Id, m_curDiffLevel);
        // The highest possible number of badges. Ten stages give 30, so 12 badges fill the slider
        // to 0.4.
        var sum = BadgesOfStage * StageTable.Instance.GetStageList(episode.Id, m_curDiffLevel).Count;
        m_curBadgeCount.Print(Utils.Format("{0:n0}", count));
        m_badgeSum.Print(Utils.Format("/{0:n0}", sum));
        m_badgeSlider.Fill((float)count / sum);
        OnUpdateAchievements();
    }

    private void OnUpdateAchievements()
    {
        if (m_curEpisode is not { } episode)
            return;
        // Slots and achievements are paired by position, and the shorter of the two lists ends the
        // loop.
        foreach (var (slot, row) in m_achievementsInfo.Zip(AchievementTable.Instance.GetBadgeList(episode.Id, m_curDiffLevel)))
            slot.SetAchievement(row);
        m_badgeNotiObject.Reveal(Array.Exists(m_achievementsInfo, slot => slot.Instance is { IsCompletion: true }));
    }

    // ---------- opening and closing ----------

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var mark in m_diffTypes)
            mark.SetActive(false);
        ShowEpisodeButtons(false);
        m_badgeNotiObject.Reveal(false);
        Bus.ListenFor(this, Message.ACHIEVEMENTS_UPDATED, OnUpdateAchievements);
        // With the records at hand the stage is fixed now, which also uses up a reservation.
        // Otherwise PrepareStageList chooses it after loading.
        if (PlayRecordManager.IsInitialized)
            m_initStage = GetAvailableStage();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        // The planet is still there from the last time. Only the sky has to be tinted again, since
        // OnDisable has cleared it.
        if (m_isPrepared)
            ShowDifficulty();
        else if (PlayRecordManager.IsInitialized)
            Prepare();
        else
        {
            DialogManager.ShowProgress(); // the records may have to wait for those that the lobby has asked for quietly
            ServerCall.Load((http, answer) => http.ReqPvERecord(answer), Prepare, Prepare); // after a refusal, which the player has been told, the map shows the old ones
        }

        void Prepare()
        {
            // The server's answer can arrive after the map has been closed, so the dialog itself
            // is checked as well.
            if (this.Alive() && Node.IsActive) // a hidden map updates itself when it is shown again
                Delay(PrepareDelay, PrepareStageList);
        }
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        StepStage(-Math.Sign(Pointer.Wheel));
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        // A preparation that is still waiting must not start a planet change on a hidden map.
        CancelDelay(PrepareStageList);
        StopChange();
        TintSky(Color.White);
    }

    protected override void OnPrepareToClose()
    {
        base.OnPrepareToClose();
        // StopChange does nothing after a finished change, so the planet has to be released
        // separately. Releasing twice does no harm, because the first call sets the references to
        // null.
        StopChange();
        ReleasePlanet();
    }

    protected override void OnDestroy()
    {
        // Covers a map that is destroyed without having been closed; after OnPrepareToClose there
        // is nothing left to release.
        ReleasePlanet();
        base.OnDestroy();
    }

    private static void TintSky(Color tint)
    {
        if (DisplayGroup.Current?.m_skyboxMaterial is { } sky)
            sky.Tint = tint;
    }

    private static Stage? FirstStage(string episode, int difficulty) =>
        EpisodeTable.Instance.Find(episode) is { } row ? StageTable.Instance.GetFirstStage(row, difficulty) : null;

    /// <summary>
    /// Accepts a node, whose name counts, or the name itself. Anything else gives an empty name.
    /// </summary>
    private static string NameOf(object? argument) => (argument as Node)?.Name ?? argument as string ?? "";
}
