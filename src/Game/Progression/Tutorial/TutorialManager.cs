using System.Globalization;
using OVMod.Data;
using OVMod.Instance;
using OVMod.Network;
using OVMod.SubSystem.Tutorial;
using OVMod.UI;
using OVMod.UI.Tutorial;
using GuideRow = OVMod.Data.TutorialGuideTable.Guide;

namespace OVMod.SubSystem;

/// <summary>
/// The chapters of the tutorial: completed, available and running ones. If the server refuses to save a chapter, the
/// chapter goes on and the save is sent again.
/// </summary>
public sealed partial class TutorialManager : Base
{
    /// <summary>The first battle.</summary>
    private const string Drill = "TGUIDE03";

    /// <summary>Seconds until a refused save is sent again. The time doubles with each refusal.</summary>
    private const float FirstSavePause = 1, LongestSavePause = 60;

    private readonly HashSet<string> m_completedTable = [];
    private readonly Dictionary<GuideType, Guide> m_guideTable = [];
    private readonly Dictionary<string, GuideHelper> m_helperTable = [];
    private Guide? m_curGuideDelegator;
    private Action? m_endGuideCallback, m_endCallback;

    /// <summary>True while a save is under way.</summary>
    private bool m_isSaving;

    public event Action<Chapter>? OnStartChapter, OnEndChapter;

    public static TutorialManager? Instance => Manager.GetSystem<TutorialManager>();

    public Chapter? ActivatedChapter { get; private set; }
    public TutorialTable.Chapter? ReservedChapter { get; private set; }
    public ChapterDialog? ChapterDialog { get; private set; }

    /// <summary>True when the controls are mirrored. Texts then appear on the other side of their targets.</summary>
    public bool FlipHorGuideAnchor { get; set; }

    public static bool IsProgressing => Instance?.ActivatedChapter is not null;

    public static bool IsReadyStart => IsProgressing || Instance?.FindAvailable(CurrentScene) is not null;

    private static string CurrentScene => Scene.Scene.CurInstance?.SceneName ?? "";

    public override bool Initialize(Action? callback, Action? failed = null)
    {
        ServerCall.Load((http, answer) => http.ReqTutorialList(answer), callback, failed, refusalText: null);
        return true;
    }

    /// <summary>Discards the running chapter, because its screens are gone after a restart.</summary>
    public override void Reset()
    {
        m_curGuideDelegator?.Skip();
        (m_curGuideDelegator, m_endGuideCallback, m_endCallback, m_isSaving) = (null, null, null, false);
        (ActivatedChapter, ReservedChapter, ChapterDialog) = (null, null, null);
        AchievementManager.Counters?.Enable(true);
        m_helperTable.Clear();
        m_guideTable.Clear();
        Add<GeneralGuide>(GuideType.GENERAL);
        Add<SceneGuide>(GuideType.SCENE);
        Add<IndicatorGuide>(GuideType.INDICATOR);
        Add<OpenDialogGuide>(GuideType.OPEN_DIALOG);
        Add<CloseDialogGuide>(GuideType.CLOSE_DIALOG);
        Add<WaitingGuide>(GuideType.WAITING);
        Add<IndicatorGuide>(GuideType.TIP_INDICATOR);
        Add<LobbyPageGuide>(GuideType.PAGE);
        Add<UpdateFunctionsGuide>(GuideType.UPDATE_FUNCTIONS);
        Add<ExplainGuide>(GuideType.EXPLAIN);

        void Add<T>(GuideType kind) where T : Guide, new() => (m_guideTable[kind] = new T()).Initialize(this, kind);
    }

    public override void LateUpdate()
    {
        if (ReservedChapter is not { } next)
            return;
        ReservedChapter = null;
        StartChapter(next);
    }

    public bool IsCompleted(string id) => m_completedTable.Contains(id);

    public void AddCompleted(string id) => m_completedTable.Add(id);

    public void RemoveAllCompleted() => m_completedTable.Clear();

    // ---------- chapters ----------

    /// <summary>Starts an available chapter of the scene; false when there is none. Calls back after the last chapter that follows.</summary>
    public bool Start(Action? endCallback)
    {
        if (IsProgressing || m_isSaving)
        {
            Logger.Trace("Already progressing chapter");
            return false;
        }
        if (FindAvailable(CurrentScene) is not { } chapter)
            return false;
        m_endCallback = endCallback;
        StartChapter(chapter);
        return true;
    }

    public void EndChapter(bool isSkip, Action? callback)
    {
        if (ActivatedChapter is not { Reference: var row } chapter)
        {
            callback?.Invoke();
            return;
        }
        ActivatedChapter = null;
        m_curGuideDelegator?.Skip();
        (m_curGuideDelegator, m_endGuideCallback) = (null, null);
        ChapterDialog.OrNull()?.Close();
        ChapterDialog = null;
        if (row.Id == Drill)
        {
            IgawrksManager.FirstTimeExperience("tutorial_clear");
            IgawrksManager.Retention("tutorial_clear");
        }
        var exp = PlayerManager.LocalPlayer?.Exp;
        SaveAt(ChapterSavePosition.END, row, () =>
        {
            AchievementManager.Counters?.Enable(true);
            if (PlayerManager.LocalPlayer?.Exp != exp)
                AchievementManager.Counters?.PLAYER_LEVEL(); // the chapter's own experience came while nothing was counted
            // The chapter may have unlocked what a new mission asks for, and only missions in the list are counted.
            ServerCall.Quietly(static () => AchievementManager.Counters?.Renew());
            Logger.Trace("[TUTORIAL] End chapter - id: " + row.Id);
            OnEndChapter?.Invoke(chapter);
            callback?.Invoke();
            ReservedChapter = row.Next.Length > 0 ? TutorialTable.Instance.Find(row.Next) : null;
            if (ReservedChapter is null)
            {
                var ended = m_endCallback;
                m_endCallback = null;
                ended?.Invoke();
            }
            // The chapter may have unlocked functions, also when it was skipped.
            Bus.Send(Message.SYSTEM_UPDATE_FUNCTIONS);
            LobbyNavigationDialog.UnlockButtons(true);
        });
    }

    public void Skip()
    {
        m_curGuideDelegator?.Skip();
        m_curGuideDelegator = null;
        DialogManager.Instance?.Close(GeneralGuide.DialogName);
        DialogManager.Instance?.Close(IndicatorGuide.DialogName);
        EndChapter(false, null);
    }

    /// <summary>
    /// Passes over what cannot be pressed, such as the order to a ship that was sent before the lesson was broken off. The lesson
    /// goes on with its next text, or ends when there is none.
    /// </summary>
    public void PassOver()
    {
        if (m_curGuideDelegator is { } guide && ActivatedChapter?.SkipToText() == true)
            guide.End();
        else
            Skip();
    }

    /// <summary>Ends the chapter whose scene is being left. Whoever has waited for its end has gone with the scene.</summary>
    public void EndWithScene()
    {
        m_endCallback = null;
        EndChapter(true, null);
        ReservedChapter = null;
    }

    /// <summary>The chapter that will start when the player comes to a scene; null when there is none.</summary>
    public TutorialTable.Chapter? FindAvailable(string scene) =>
        TutorialTable.Instance.GetSequenceChapterList(scene.ToUpperInvariant())
            .Find(chapter => !IsCompleted(chapter.Id) && (chapter.Required.Length == 0 || IsCompleted(chapter.Required)) && Holds(chapter));

    private static bool Holds(TutorialTable.Chapter chapter) => chapter.Condition switch
    {
        ConditionType._NONE => true,
        ConditionType.STAGE => PlayRecordManager.ArrivalRecordId is { Length: > 0 } reached && string.CompareOrdinal(reached, chapter.Param1) >= 0,
        ConditionType.PLAYER_LEVEL => int.TryParse(chapter.Param1, CultureInfo.InvariantCulture, out var level) && PlayerManager.LocalPlayer?.Level >= level,
        _ => false,
    };

    private void StartChapter(TutorialTable.Chapter row)
    {
        if (row.Id == Drill)
            IgawrksManager.FirstTimeExperience("tutorial_start");
        if (row.Skipable)
            ChapterDialog = DialogManager.Open<ChapterDialog>("TUTORIAL_CHAPTER_DIALOG");
        SaveAt(ChapterSavePosition.START, row, () =>
        {
            var chapter = ActivatedChapter = new Chapter(row);
            Logger.Trace("[TUTORIAL] Start chapter - id: " + row.Id);
            AchievementManager.Counters?.Enable(false);
            GoOn(chapter.Start());
            OnStartChapter?.Invoke(chapter);
        });
    }

    /// <summary>Saves a chapter. If the server refuses, the chapter still counts as completed and the save is repeated in the background.</summary>
    private void SaveAt(ChapterSavePosition now, TutorialTable.Chapter row, Action then)
    {
        if (row.SavePosition != now)
        {
            then();
            return;
        }
        m_isSaving = true;
        ServerCall.Load((http, answer) => http.ReqTutorialChapter(row.Id, answer), Go, () =>
        {
            SaveLater(row.Id, FirstSavePause);
            Go();
        }, refusalText: null);

        void Go()
        {
            m_isSaving = false;
            AddCompleted(row.Id);
            then();
        }
    }

    private static void SaveLater(string chapterId, float seconds)
    {
        var player = PlayerManager.LocalPlayer;
        HttpNetworkManager.Instance?.Delay(seconds, () =>
        {
            if (PlayerManager.LocalPlayer == player)
                ServerCall.Load((http, answer) => http.ReqTutorialChapter(chapterId, answer, Quiet: true), null,
                    () => SaveLater(chapterId, Math.Min(seconds * 2, LongestSavePause)), refusalText: null);
        });
    }

    // ---------- steps ----------

    /// <summary>Starts the next step, including a manual one. Calls back when the step ends, or at once when there is none.</summary>
    public void ActivateManualGuide(Action? callback)
    {
        Logger.Trace("[TUTORIAL] Try next guide - current chapter: " + ActivatedChapter?.Reference.Id);
        if (ActivatedChapter?.GetNextGuide(true) is not { } step)
        {
            callback?.Invoke();
            return;
        }
        m_endGuideCallback = callback;
        GoOn(step);
    }

    private void GoOn(GuideRow? step)
    {
        if (step is null)
        {
            if (ActivatedChapter is { IsRemainingGuide: false })
                EndChapter(false, null);
        }
        else if (m_guideTable.TryGetValue(step.Action, out var guide))
        {
            m_curGuideDelegator = guide;
            guide.Start(step, OnEndGuide);
        }
        else
        {
            Logger.Error("Invalid tutorial guide action: " + step.Id);
            OnEndGuide(step);
        }
    }

    private void OnEndGuide(GuideRow step)
    {
        m_curGuideDelegator = null;
        var asked = m_endGuideCallback;
        m_endGuideCallback = null;
        asked?.Invoke();
        // The callback may have started the next step already.
        if (m_curGuideDelegator is null && ActivatedChapter is { } chapter)
            GoOn(chapter.GetNextGuide(false));
    }

    // ---------- targets of steps ----------

    public void RegisterGuideHelper(GuideHelper helper)
    {
        if (!m_helperTable.GetValueOrDefault(helper.m_name).Alive())
            m_helperTable[helper.m_name] = helper;
    }

    public void UnregisterGuideHelper(GuideHelper helper)
    {
        if (ReferenceEquals(m_helperTable.GetValueOrDefault(helper.m_name), helper))
            m_helperTable.Remove(helper.m_name);
    }

    /// <summary>Of several with one name, as on the rows of a list, any that is visible will do if the registered one has gone.</summary>
    public GuideHelper? FindHelper(string name) =>
        m_helperTable.GetValueOrDefault(name).OrNull() ?? Loop.FindAll<GuideHelper>().Find(helper => helper.m_name == name);
}
