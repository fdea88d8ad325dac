using System.Diagnostics;
using System.Text;

namespace OVMod.Tests.Window;

/// <summary>A virtual screen with a window manager, and a data folder for the game that is started on it.</summary>
internal sealed class VirtualDesktop : IDisposable
{
    /// <summary>Settings without key and mouse bindings, so that the game gets every click and key.</summary>
    private const string WindowManagerSettings = """
        <openbox_config xmlns="http://openbox.org/3.4/rc"><theme><animateIconify>no</animateIconify></theme>{0}</openbox_config>
        """;

    /// <summary>Opens every window on the second desktop, while the first is shown.</summary>
    private const string Elsewhere = """<desktops><number>2</number></desktops><applications><application class="*"><desktop>2</desktop></application></applications>""";

    /// <summary>The longest time between two lines of the game's output.</summary>
    private static readonly TimeSpan s_patience = TimeSpan.FromMinutes(3);

    private static readonly string s_root = Path.GetFullPath(Path.Combine(HeadlessGame.Journeys, "..", "..")),
        s_program = Path.Combine(s_root, "src/Window", Path.GetRelativePath(Path.Combine(s_root, "tests/Window"), AppContext.BaseDirectory), "ovmod");

    private readonly DirectoryInfo m_folder = Directory.CreateTempSubdirectory("ovmod-window-");
    private readonly Stack<Process> m_processes = [];
    private readonly string m_display = "";

    /// <param name="isGnome">Takes GNOME's window manager, which treats full screen in its own way</param>
    /// <param name="opensElsewhere">Opens the game's window on a desktop that is not shown</param>
    public VirtualDesktop(string size = "1280x720", bool isGnome = false, bool opensElsewhere = false)
    {
        m_display = ":" + Start("Xvfb", ["-displayfd", "1", "-noreset", "-nolisten", "tcp", "-screen", "0", size + "x24"]).StandardOutput.ReadLine();
        if (isGnome)
        {
            Start("mutter", ["--x11"], ("DBUS_SESSION_BUS_ADDRESS", "unix:path=/none"));
            Assert.Equal("ready", Start("sh", ["-c", "until wmctrl -m >/dev/null 2>&1; do sleep 0.1; done; echo ready"]).StandardOutput.ReadLine());
            return;
        }
        File.WriteAllText(PathOf("openbox.xml"), string.Format(null, WindowManagerSettings, opensElsewhere ? Elsewhere : ""));
        Assert.Equal("ready", Start("openbox", ["--config-file", PathOf("openbox.xml"), "--startup", "echo ready"]).StandardOutput.ReadLine());
    }

    /// <summary>Errors in the game's log, and warnings of the graphics library.</summary>
    public IEnumerable<string> LoggedFaults => File.ReadLines(PathOf("data/game.log"))
        .Where(line => line.Split(' ') is [_, "!", ..] or [_, "?", "SHADER:" or "FBO:" or "GL:" or "RLGL:", ..]);

    public string PathOf(string file) => Path.Combine(m_folder.FullName, file);

    /// <summary>Plays a file of this folder in the real program, and waits until the program ends.</summary>
    public (int ExitCode, string Output) Play(string file, string[] options, params (string Name, string Value)[] variables)
    {
        // The file is copied beside the parts that the journeys share.
        File.Copy(Path.Combine(s_root, "tests/Window/drives", file), PathOf(file), overwrite: true);
        if (!Directory.Exists(PathOf("ways")))
            Directory.CreateSymbolicLink(PathOf("ways"), Path.Combine(HeadlessGame.Journeys, "ways"));
        var game = Start(s_program, ["--data", PathOf("data"), "--language", "en", "--shots", m_folder.FullName, "--drive", PathOf(file), "--xdotool", .. options], variables);
        var output = new StringBuilder();
        var lastLine = Stopwatch.StartNew();
        void Keep(object sender, DataReceivedEventArgs line)
        {
            lock (output)
                output.AppendLine(line.Data);
            lastLine.Restart();
        }

        game.OutputDataReceived += Keep;
        game.ErrorDataReceived += Keep;
        game.BeginOutputReadLine();
        game.BeginErrorReadLine();
        var hasEnded = false;
        while (!hasEnded && lastLine.Elapsed < s_patience)
            hasEnded = game.WaitForExit(TimeSpan.FromSeconds(1));
        if (hasEnded)
            game.WaitForExit(); // until all of its output is read
        lock (output)
            return (hasEnded ? game.ExitCode : -1, output.ToString());
    }

    /// <summary>Starts the game without playing, and closes its window. Returns false when it does not end then.</summary>
    public bool OpensAndCloses()
    {
        var game = Start(s_program, ["--data", PathOf("data")]);
        Start("sh", ["-c", $"while kill -0 {game.Id} && ! wmctrl -c OVMod; do sleep 0.2; done"]);
        return game.WaitForExit(s_patience) && game.ExitCode == 0;
    }

    public void Dispose()
    {
        foreach (var process in m_processes)
        {
            // Xvfb must end by itself to free the number of its display.
            if (!process.HasExited)
                Process.Start("sh", ["-c", $"kill {process.Id}"]).WaitForExit();
            if (!process.WaitForExit(TimeSpan.FromSeconds(10)))
                process.Kill(entireProcessTree: true);
            process.Dispose();
        }
        m_folder.Delete(recursive: true);
    }

    private Process Start(string program, string[] arguments, params (string Name, string Value)[] variables)
    {
        var start = new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true, RedirectStandardError = true };
        start.Environment["DISPLAY"] = m_display;
        start.Environment["LIBGL_ALWAYS_SOFTWARE"] = "1";
        foreach (var (name, value) in variables)
            start.Environment[name] = value;
        m_processes.Push(Process.Start(start)!);
        return m_processes.Peek();
    }
}
