/*
 * Rebuilds content step by step and skips the steps whose hashed inputs match the key of their
 * last success. Run takes a lock file, reads state.json, plans the jobs, runs the stale ones in
 * parallel, packs the step folders into bundles and lets the checkers look at the result. Worker
 * threads report trouble into one shared bag of errors, and packing and checking start only while
 * that bag is empty. The state is written back even when errors were reported, so steps that
 * succeeded are not repeated.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Text.Json;
using System.Xml;
using OVMod.Engine;
using OVMod.Engine.Content;

namespace OVMod.ContentBuilder;

/// <summary>
/// Runs the build steps whose inputs have changed, packs the changed bundles, writes the version file and runs the checkers.
/// The results of earlier runs are kept in a separate folder.
/// </summary>
public sealed class ContentBuild(Sources sources, string output, TextWriter log)
{
    /// <summary>Raise this when the layout of bundles or step folders changes.</summary>
    private const string Layout = "1";

    private const int LongStepsAtOnce = 3;

    private readonly string m_output = Path.GetFullPath(output);
    private readonly string m_work = Path.Combine(Path.GetFullPath(output), ".steps");
    /// <summary>
    /// Filled from several threads at once. Nothing empties it, so each run needs its own
    /// ContentBuild.
    /// </summary>
    private readonly ConcurrentBag<BuildError> m_errors = [];

    private sealed class State
    {
        /// <summary>
        /// Step name to the key of its last successful run.
        /// </summary>
        public Dictionary<string, string> Steps { get; set; } = [];
        public Dictionary<string, PackedBundle> Bundles { get; set; } = [];
        /// <summary>
        /// The build key of the last check without errors. Empty makes the checkers run again.
        /// </summary>
        public string Checked { get; set; } = "";
    }

    private sealed record Job(BuildStep Step, string Folder, string Key);

    /// <summary>Returns true when everything was built without an error.</summary>
    public bool Run(IReadOnlyList<IBuilder> builders, IReadOnlyList<IChecker> checkers)
    {
        var clock = Stopwatch.StartNew();
        Directory.CreateDirectory(m_work);
        // Taken before the state is read and held until Run returns, so two builds cannot mix
        // their state or step folders. The lock file lies in m_work, which therefore has to exist
        // first.
        using var gate = Lock();
        var stateFile = Path.Combine(m_work, "state.json");
        var state = ReadState(stateFile);

        var jobs = Plan(builders);
        // A step without an entry yields null, which differs from its key, so new steps and those
        // that failed last time run too.
        var stale = jobs.Where(job => state.Steps.GetValueOrDefault(job.Step.Name) != job.Key).ToList();
        // The old key goes before the step runs. If the step fails, no key is left and the next
        // run tries it again.
        foreach (var job in stale)
            state.Steps.Remove(job.Step.Name);
        Parallel.Invoke(
            () => RunSteps(stale.Where(job => job.Step.IsLong), LongStepsAtOnce, state),
            () => RunSteps(stale.Where(job => !job.Step.IsLong), Environment.ProcessorCount, state));
        RemoveOldSteps(state, jobs);

        var packed = 0;
        // The folder of a failed step may hold half a result, so nothing is packed after an error.
        if (m_errors.IsEmpty)
            packed = new Packer(m_output).Pack(jobs.Select(job => (job.Folder, job.Key)), state.Bundles);

        // Sorted, because a dictionary promises no order. The source hash makes the checkers run
        // again after a change of the code, even if no bundle changed.
        var buildKey = string.Join(' ', state.Bundles.OrderBy(bundle => bundle.Key, StringComparer.Ordinal)
            .Select(bundle => bundle.Key + bundle.Value.Checksum)) + sources.Hash(["src/ContentBuilder"]);
        if (m_errors.IsEmpty && state.Checked != buildKey)
        {
            var context = new CheckContext(sources, new ContentFolder(m_output), [.. state.Bundles.Keys.Order(StringComparer.Ordinal)]);
            Parallel.ForEach(checkers, checker => Guard(checker.GetType().Name, () => checker.Check(context)));
            foreach (var error in context.Errors)
                m_errors.Add(error);
            state.Checked = m_errors.IsEmpty ? buildKey : "";
        }

        if (m_errors.IsEmpty && (stale.Count > 0 || packed > 0))
            log.WriteLine($"Content: {stale.Count} of {jobs.Count} steps, {packed} of {state.Bundles.Count} bundles in {clock.Elapsed.TotalSeconds:0.0} s");
        WholeFile.Write(stateFile, JsonSerializer.SerializeToUtf8Bytes(state));
        foreach (var error in m_errors.Distinct().Order())
            log.WriteLine(error);
        return m_errors.IsEmpty;
    }

    private List<Job> Plan(IReadOnlyList<IBuilder> builders)
    {
        var plans = new (IBuilder Builder, IReadOnlyList<BuildStep> Steps)[builders.Count];
        Parallel.For(0, builders.Count, i =>
        {
            // Set first, so that a builder that throws still leaves an empty list for SelectMany.
            plans[i] = (builders[i], []);
            // Steps may be a lazy iterator. Copying it into a list here makes its exceptions
            // appear inside Guard.
            Guard(builders[i].GetType().Name, () => plans[i].Steps = [.. builders[i].Steps(sources)]);
        });
        // Hash takes in the text of each input even if no such file exists, which is how Layout
        // changes all keys. A step "sounds/tap" gets the folder "sounds+tap", so step folders lie
        // side by side in m_work.
        return [.. plans.SelectMany(plan => plan.Steps, (plan, step) => (Source: SourceFolder(plan.Builder), Step: step))
            .AsParallel().AsOrdered()
            .Select(item => new Job(
                item.Step,
                Path.Combine(m_work, item.Step.Name.Replace('/', '+')),
                sources.Hash([.. item.Step.Inputs, item.Source, Layout])))];
    }

    /// <summary>
    /// The source folder of a builder, by its namespace. It is an input of the builder's steps, so a change of the code runs
    /// them again.
    /// </summary>
    private static string SourceFolder(IBuilder builder)
    {
        var type = builder.GetType();
        // With the root OVMod.ContentBuilder, a builder in OVMod.ContentBuilder.Models gives
        // "src/ContentBuilder/Models".
        var root = typeof(ContentBuild).Namespace!;
        return type.Namespace!.StartsWith(root + ".", StringComparison.Ordinal)
            ? "src/ContentBuilder/" + type.Namespace[(root.Length + 1)..].Replace('.', '/')
            : "src/ContentBuilder";
    }

    /// <summary>
    /// Without buffering a thread takes one job at a time, so no job waits behind a slow one in a
    /// thread's private batch. The lock is needed because the long and the short steps fill the
    /// same dictionary.
    /// </summary>
    private void RunSteps(IEnumerable<Job> jobs, int atOnce, State state) =>
        Parallel.ForEach(Partitioner.Create(jobs, EnumerablePartitionerOptions.NoBuffering), new ParallelOptions { MaxDegreeOfParallelism = atOnce }, job =>
        {
            if (RunStep(job))
                lock (state.Steps)
                    state.Steps[job.Step.Name] = job.Key;
        });

    private bool RunStep(Job job)
    {
        // Emptied first, or files that the step no longer writes would still be packed.
        if (Directory.Exists(job.Folder))
            Directory.Delete(job.Folder, recursive: true);
        Directory.CreateDirectory(job.Folder);
        var output = new BuildOutput(sources, job.Folder);
        var done = Guard(job.Step.Inputs.FirstOrDefault(job.Step.Name), () => job.Step.Build(output));
        foreach (var error in output.Errors)
            m_errors.Add(error);
        return done && !output.Errors.Any();
    }

    private bool Guard(string file, Action action)
    {
        try
        {
            action();
            return true;
        }
        catch (XmlException e)
        {
            // An XML error names the file that the parser was reading, if it is known, which can
            // be another than the step's first input.
            var name = Uri.TryCreate(e.SourceUri, UriKind.Absolute, out var uri) && uri.IsFile
                ? Path.GetRelativePath(sources.Root, uri.LocalPath).Replace('\\', '/')
                : file;
            m_errors.Add(new BuildError(name, e.LineNumber, e.Message));
        }
        catch (Exception e)
        {
            m_errors.Add(new BuildError(file, 0, e.ToString()));
        }
        return false;
    }

    private void RemoveOldSteps(State state, List<Job> jobs)
    {
        var names = jobs.Select(job => job.Step.Name).ToHashSet(StringComparer.Ordinal);
        var folders = jobs.Select(job => job.Folder).ToHashSet(StringComparer.Ordinal);
        // The name decides both the key in the state and the folder, so two steps must not share
        // one.
        if (names.Count < jobs.Count)
            throw new InvalidOperationException("Two steps share a name: "
                + jobs.GroupBy(job => job.Step.Name).First(group => group.Count() > 1).Key);
        foreach (var name in state.Steps.Keys.Where(name => !names.Contains(name)).ToList())
            state.Steps.Remove(name);
        foreach (var folder in Directory.EnumerateDirectories(m_work).Where(folder => !folders.Contains(folder)).ToList())
            Directory.Delete(folder, recursive: true);
    }

    private static State ReadState(string file)
    {
        try
        {
            // A missing or unreadable state counts as empty, which makes all steps run again.
            return File.Exists(file) ? JsonSerializer.Deserialize<State>(File.ReadAllBytes(file)) ?? new State() : new State();
        }
        catch (JsonException)
        {
            return new State();
        }
    }

    /// <summary>Waits for other builds, because the game and the tests may build the content at the same time.</summary>
    private FileStream Lock()
    {
        // FileShare.None makes opening fail while another build holds the file. After 6000 waits
        // of 100 ms, about ten minutes, the filter no longer matches and the exception leaves Run.
        for (var waited = 0; ; waited++)
        {
            try
            {
                return new FileStream(Path.Combine(m_work, "lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (waited < 6000)
            {
                Thread.Sleep(100);
            }
        }
    }
}
