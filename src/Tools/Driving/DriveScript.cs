using System.Diagnostics;
using System.Globalization;
using System.Text.RegularExpressions;
using OVMod.Engine.Ui;
using OVMod.Tools.Gallery;

namespace OVMod.Tools.Driving;

/// <summary>
/// Plays the game by a text file with one action a line. Each line is printed with the game's time, its duration in game time,
/// and the real seconds since the program's start:
/// <code>
/// wait NAME [seconds]        waits until the object is visible (10 seconds at most); closes with Esc what the lobby tells before it
/// gone NAME [seconds]        waits until it is not visible
/// reach NAME OTHER …         waits until it is visible (a minute at most); closes the others with Esc if they appear first
/// click NAME                 waits until it is visible, then clicks it
/// double NAME                clicks it twice, as fast as a double click
/// maybe NAME                 clicks it only if it is visible now, for dialogs that appear by chance
/// drag NAME NAME
/// type TEXT
/// key NAME [seconds]         presses a key, or holds it; at the start, and after a line that looks at the screen, such as wait, as soon as a control takes it
/// wheel STEPS
/// expect NAME "text"         fails if the object does not show the text, or only as a part of a longer number
/// run SECONDS                lets the game go on
/// bench SECONDS              the same, and prints the time and memory of a frame without drawing
/// pace SECONDS               plays in real time in the window, and prints how many pictures a second it draws
/// listen SECONDS             goes on, and prints how loud the game is; without a window
/// watch MILLISECONDS         from now on, prints every frame that takes longer
/// memory                     prints the game's use of memory
/// shot FILE.png              takes a picture, and lists texts that do not fit
/// fidget PRESSES [WORD …]    presses random controls, except those with one of the words in their path, and lists faults
/// hurry                      from now on, clicks everything twice within a fifth of a second and presses Enter all the time; fidget does so, too
/// piece NAME                 opens a piece of the developers' gallery
/// play FILE                  plays another file, named from the folder of this one
/// server ORDER               sends an order to the local server's control door, such as clock?code=3600
/// each ORDER                 sends it in every frame from now on; step?code=40 makes live battles use the game's time
/// later SECONDS              moves the clocks of server and game forward
/// restart                    restarts the game
/// quit
/// </code>
/// A NAME is the name of an active object, or the end of its path. Lines that begin with # are comments.
/// </summary>
public sealed class DriveScript
{
    private const float Patience = 10, Step = 0.04f;

    /// <summary>Seconds for which a box of the lobby's news stays open when the script waits for something else.</summary>
    private const double NewsSeconds = 3;

    /// <summary>What the lobby tells when it opens.</summary>
    private static readonly string[] s_news = ["STORY_DIALOG", "COMMON_GUIDE_DIALOG/Plate/Function", "LEVEL_UP_NOTI_DIALOG"];

    /// <summary>Who lets the game go on for so many seconds before he presses a key has looked at the screen meanwhile.</summary>
    private const float ReadingPause = 0.4f;

    private IInputDriver m_hands;
    private readonly Action m_restart;
    private readonly TextWriter m_out;

    /// <summary>True when the last line has looked at the screen. A key then comes as late as that of a player who reads.</summary>
    private bool m_hasLooked = true;

    /// <summary>True when the script has asked for a late answer and acts while the game waits for it.</summary>
    private bool m_actsUnderCover;

    /// <summary>Since when a box of the lobby's news has kept the script waiting.</summary>
    private double m_toldSince;

    public DriveScript(IInputDriver hands, Action restart, TextWriter output)
    {
        m_hands = hands;
        m_restart = restart;
        m_out = output;
    }

    /// <summary>Runs one frame. A window replaces this to show the frames.</summary>
    public Action<float> Frame { get; set; } = HeadlessFrame;

    /// <summary>
    /// Runs a frame without a window. Game time passes as fast as the machine allows, but only in real time while the game
    /// waits for an answer or a file.
    /// </summary>
    public static void HeadlessFrame(float seconds)
    {
        if (PendingWork.IsBusy)
            PendingWork.WaitIdle(seconds);
        Loop.Frame(seconds);
    }

    /// <summary>The folder for pictures with relative names.</summary>
    public string PictureFolder { get; set; } = ".";

    /// <summary>The folder from which "play" counts: that of the file whose lines are being played.</summary>
    public string Folder { get; set; } = ".";

    /// <summary>Plays in real time for so many seconds, and describes how fast the window drew. Null without a window.</summary>
    public Func<float, string>? Pace { get; set; }

    /// <summary>Sets the game's copy of the server clock forward by so many seconds.</summary>
    public Action<double>? Later { get; set; }

    /// <summary>Sends an order to the server. Returns false when it is not accepted.</summary>
    public Func<string, bool>? Server { get; set; }

    /// <summary>Runs the lines. Returns false at the first one that fails.</summary>
    public bool Play(IEnumerable<string> lines)
    {
        var number = 0;
        foreach (var raw in lines)
        {
            number++;
            var line = raw.Trim();
            if (line.Length == 0 || line[0] == '#')
                continue;
            var began = GameTime.RealNow;
            string? fault;
            try
            {
                fault = Do(Split(line));
            }
            catch (Exception e) when (e is FormatException or ArgumentOutOfRangeException)
            {
                fault = $"cannot be read: {e.Message}";
            }
            m_out.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{GameTime.RealNow,8:0.00} s  +{GameTime.RealNow - began,5:0.00}  {SinceStart,6:0.0}  {line}{(fault == null ? "" : $"   <-- {fault}")}"));
            if (fault != null)
            {
                m_out.WriteLine($"line {number} failed");
                return false;
            }
            if (line == "quit" || Loop.WantsToQuit)
                return true;
        }
        return true;
    }

    private string? PlayFile(string file)
    {
        if (!File.Exists(file))
            return "no such file";
        var folder = Folder;
        Folder = Path.GetDirectoryName(file) ?? ".";
        var hasEnded = Play(File.ReadLines(file));
        Folder = folder;
        return hasEnded ? null : "did not end";
    }

    /// <summary>Real seconds since the program was started.</summary>
    private static double SinceStart => (DateTime.Now - Process.GetCurrentProcess().StartTime).TotalSeconds;

    private string? Do(List<string> words)
    {
        string At(int i) => i < words.Count ? words[i] : throw new FormatException("a word is missing");
        float Number(int i, float otherwise) => i < words.Count ? float.Parse(words[i], CultureInfo.InvariantCulture) : otherwise;
        var hasLooked = m_hasLooked;
        m_hasLooked = At(0) is "wait" or "gone" or "reach" or "expect" or "shot" || At(0) == "run" && Number(1, 0) >= ReadingPause;
        switch (At(0))
        {
            case "wait":
                m_toldSince = GameTime.RealNow;
                return Until(() => Seen(At(1)) != null || PassNews(), Number(2, Patience)) ? null : "is not there";
            case "gone":
                return Until(() => Seen(At(1)) == null, Number(2, Patience)) ? null : "is still there";
            case "reach":
                return Until(() => Reach(At(1), words[2..]), 6 * Patience) ? null : "is not there";
            case "maybe" when Seen(At(1)) == null:
                return null;
            case "click" or "maybe":
                return Insist(() => Seen(At(1)) is not { } target ? "is not there"
                    : target.Get<Toggle>() is { Enabled: true, HasReported: false } ? "has not had its first frame"
                    : m_hands.Click(target, out var why) ? null : why);
            case "double":
                return Insist(() => Seen(At(1)) is not { } target ? "is not there" : m_hands.DoubleClick(target, out var why) ? null : why);
            case "drag":
                return Insist(() => Seen(At(1)) is { } from && Seen(At(2)) is { } to ? m_hands.Drag(from, to, out var why) ? null : why : "is not there");
            case "type":
                m_hands.Type(At(1));
                Run(Step * 2);
                return null;
            case "key":
                // A text that passes by itself would take Esc, and some appear by chance.
                Until(() => m_actsUnderCover || At(1) != nameof(Key.Escape) || !HasPassingText, Patience);
                WaitForAnswer();
                Until(() => m_actsUnderCover || !OVFadeController.IsProgress, Patience); // a fade would take the key
                if (hasLooked && Enum.TryParse(At(1), true, out Key key))
                    Until(() => WouldCount(key), Patience);
                if (!m_hands.Key(At(1), Number(2, 0)))
                    return "no such key";
                Run(Step * 2);
                return null;
            case "wheel":
                m_hands.Wheel(Number(1, 1));
                Run(0.3f);
                return null;
            case "expect":
                var wanted = At(2);
                var shown = "";
                return Until(() => Seen(At(1)) is { } node && Shows(shown = m_hands.TextOf(node), wanted), Patience) ? null : $"shows \"{shown}\"";
            case "run":
                Run(Number(1, 1));
                return null;
            case "bench":
                Measure(Number(1, 10));
                return null;
            case "pace" when Pace != null:
                m_out.WriteLine($"  {Pace(Number(1, 5))}");
                return null;
            case "listen":
                Listen(Number(1, 10));
                return null;
            case "watch":
                Frame = FrameWatch.Around(Frame, Number(1, 16), m_out);
                return null;
            case "memory":
                m_out.WriteLine(FrameWatch.Memory());
                return null;
            case "shot":
                foreach (var misfit in Misfits(m_hands))
                    m_out.WriteLine($"  does not fit: {misfit}");
                var file = Path.IsPathRooted(At(1)) ? At(1) : Path.Combine(PictureFolder, At(1));
                return m_hands.Shoot(file) ? null : "no picture";
            case "fidget":
                return new RandomClicker(m_hands, Run, m_out, words[2..]).Play((int)Number(1, 100));
            case "hurry":
                var (hasty, frame) = (new HastyHands(m_hands), Frame);
                m_hands = hasty;
                Frame = seconds =>
                {
                    hasty.Fidget();
                    frame(seconds);
                };
                return null;
            case "piece":
                if (GalleryPieces.Find(At(1)) is not { } piece)
                    return "no such piece";
                GalleryPieces.Open(piece);
                Run(Step * 2);
                return null;
            case "play":
                return PlayFile(Path.Combine(Folder, At(1)));
            case "server":
                m_actsUnderCover |= At(1).StartsWith("delay", StringComparison.Ordinal);
                // A server that was just killed takes no order until it is back.
                return Insist(() => Server?.Invoke(At(1)) == true ? null : "was not taken");
            case "each":
                var order = At(1);
                var repeater = new Node("[Orders]");
                repeater.Persist();
                repeater.Add<Repeater>().Call = () => Server?.Invoke(order) == true;
                return Server?.Invoke(order) == true ? null : "was not taken";
            case "later":
                Later?.Invoke(Number(1, 0));
                return Server?.Invoke(string.Create(CultureInfo.InvariantCulture, $"later?code={Number(1, 0):0}")) == true ? null : "was not taken";
            case "restart":
                m_restart();
                Run(Step);
                return null;
            case "quit":
                Loop.Quit();
                return null;
            default:
                throw new FormatException($"\"{words[0]}\" is no action");
        }
    }

    /// <summary>Sends an order in each frame, until one is refused.</summary>
    private sealed class Repeater : Component
    {
        public Func<bool>? Call { get; set; }

        protected override void OnUpdate() => Enabled = Call?.Invoke() == true;
    }

    /// <summary>
    /// Tries an action until it succeeds or the time is over, because the target may still be moving or covered by a closing
    /// dialog. Returns the reason of a failure, or null.
    /// </summary>
    private string? Insist(Func<string?> act)
    {
        string? fault = null;
        return Until(() => (fault = act()) == null, Patience) ? null : fault;
    }

    private void Listen(float seconds)
    {
        var (audio, meter) = (AudioMixer.Main, new SoundMeter());
        meter.PlayMusic(audio.Music, 0);
        AudioMixer.Main = meter;
        Run(seconds);
        AudioMixer.Main = audio;
        m_out.WriteLine($"  {meter}");
    }

    private void Measure(float seconds)
    {
        Run(1);
        var frames = Math.Max(1, (int)(seconds / Step));
        long bytes = GC.GetAllocatedBytesForCurrentThread(), start = Stopwatch.GetTimestamp();
        for (var i = 0; i < frames; i++)
            Loop.Frame(Step);
        m_out.WriteLine(string.Create(CultureInfo.InvariantCulture,
            $"  a frame: {Stopwatch.GetElapsedTime(start).TotalMilliseconds / frames:0.000} ms, {(GC.GetAllocatedBytesForCurrentThread() - bytes) / frames} bytes"));
    }

    private void Run(float seconds)
    {
        for (float t = 0; t < seconds - Step / 2; t += Step)
        {
            WaitForAnswer();
            Frame(Step);
        }
    }

    /// <summary>Waits while a request covers the screen, as a player would. So a script does not depend on how long an answer takes.</summary>
    private void WaitForAnswer()
    {
        for (float t = 0; t < Patience && !m_actsUnderCover && UI.ProgressDialog.IsVisible && Network.HttpNetworkManager.IsWaiting; t += PendingWork.IsBusy ? Step / 10 : Step)
            Frame(Step);
    }

    /// <summary>Closes a box of the lobby's news that has been open for a while, as a player does who wants to go on. Always returns false.</summary>
    private bool PassNews()
    {
        if (UI.LobbyNavigationDialog.Instance is not { IsSequenceCompleted: false } || !Array.Exists(s_news, box => Seen(box) != null))
            m_toldSince = GameTime.RealNow;
        if (GameTime.RealNow - m_toldSince < NewsSeconds)
            return false;
        m_toldSince = GameTime.RealNow;
        m_hands.Key("Escape", 0);
        return false;
    }

    /// <summary>Whether a key would count now for what it presses or closes.</summary>
    private static bool WouldCount(Key key) => key == Key.Escape
        ? UI.DialogManager.BackKeyTarget is { } box ? Reading.WouldTake(key, box) : Reading.HasRested(key)
        : Keyboard.ControlOf(key) is not { } control || Reading.WouldTake(key, control);

    private static bool HasPassingText => Loop.FindFirst<UI.Notice>() is not null || Loop.FindFirst<UI.Notification>() is not null
        || Loop.FindFirst<UI.AchievementNotiDialog>() is not null || Loop.FindFirst<UI.ChatNotiDialog>() is not null || Loop.FindFirst<UI.SimpleTipDialog>() is not null;

    private bool Reach(string goal, List<string> others)
    {
        if (!others.Exists(other => Seen(other) != null))
            return Seen(goal) != null;
        m_hands.Key("Escape", 0);
        Run(0.5f);
        return false;
    }

    /// <summary>
    /// Runs the game until a condition is true or so many game seconds are over. The intro does not count, and frames in
    /// which the game waits for files or a server count a tenth, because a busy machine needs more of them. The chat's
    /// server is no <see cref="PendingWork"/>; while the game waits for it, the waiting dialog is open.
    /// </summary>
    private bool Until(Func<bool> holds, float seconds)
    {
        for (float t = 0; t <= seconds; t += Scene.Scene.CurInstance is Scene.Entry { IsIntroRunning: true } ? 0
            : PendingWork.IsBusy || UI.WaitingDialog.Instance.Alive() ? Step / 10 : Step)
        {
            if (holds())
                return true;
            Frame(Step);
            Thread.Sleep(1);
        }
        return holds();
    }

    /// <summary>The texts on the screen that do not fit. A text that has faded out lies under no other.</summary>
    internal static IEnumerable<Misfit> Misfits(IInputDriver hands) => UiRoot.Current is { } screen
        ? TextFit.Find(screen.Node).Where(misfit => hands.IsSeen(misfit.Label.Node) && (misfit.Over is not { } other || hands.IsSeen(other.Node)))
        : [];

    /// <summary>The visible object with that name or path.</summary>
    public Node? Seen(string name)
    {
        var tail = name.Split('/');
        // The user interface comes first, because models can have parts of the same name, such as "Back".
        if (UiRoot.Current is { } screen && Seen(screen.Node, tail) is { } control)
            return control;
        foreach (var root in Loop.Roots)
            if (Seen(root, tail) is { } found)
                return found;
        return null;
    }

    private Node? Seen(Node node, string[] tail)
    {
        if (!node.IsActive)
            return null;
        if (Fits(node, tail) && m_hands.IsSeen(node))
            return node;
        for (var i = 0; i < node.Children.Count; i++)
            if (Seen(node.Children[i], tail) is { } found)
                return found;
        return null;
    }

    private static bool Fits(Node node, string[] tail)
    {
        var at = node;
        for (var i = tail.Length - 1; i >= 0; i--, at = at.Parent)
            if (at == null || !at.Name.Equals(tail[i], StringComparison.Ordinal))
                return false;
        return true;
    }

    /// <summary>Whether a text contains another. A number is not found inside a longer one: there is no "0" in "100".</summary>
    private static bool Shows(string text, string wanted) =>
        Regex.IsMatch(text, (wanted is [>= '0' and <= '9', ..] ? @"(?<!\d[.,]?)" : "") + Regex.Escape(wanted) + (wanted is [.., >= '0' and <= '9'] ? @"(?![.,]?\d)" : ""));

    /// <summary>Splits a line into words. Text in quotes stays together.</summary>
    private static List<string> Split(string line)
    {
        var words = new List<string>();
        var i = 0;
        while (i < line.Length)
        {
            if (line[i] == ' ')
            {
                i++;
                continue;
            }
            var end = line[i] == '"' ? '"' : ' ';
            int from = end == '"' ? i + 1 : i, to = line.IndexOf(end, from);
            if (to < 0)
                to = line.Length;
            words.Add(line[from..to]);
            i = to + 1;
        }
        return words;
    }
}
