using OVMod.ContentBuilder;

// ContentBuilder [OUT]: builds content/ into OUT, by default .build/content of the repository.
var root = FindRoot(Directory.GetCurrentDirectory()) ?? FindRoot(AppContext.BaseDirectory);
if (root == null)
{
    Console.Error.WriteLine("There is no content/ folder here or above");
    return 2;
}
// Steps start and await parallel work themselves. Without additional threads, some processor cores would be idle.
ThreadPool.SetMinThreads(Environment.ProcessorCount * 3, 1);
var build = new ContentBuild(new Sources(root), args.Length > 0 ? args[0] : Path.Combine(root, ".build", "content"), Console.Out);
return build.Run(Found<IBuilder>(), Found<IChecker>()) ? 0 : 1;

static string? FindRoot(string folder)
{
    for (var at = new DirectoryInfo(folder); at != null; at = at.Parent)
        if (File.Exists(Path.Combine(at.FullName, "OVMod.slnx")))
            return at.FullName;
    return null;
}

static IReadOnlyList<T> Found<T>() => [.. typeof(ContentBuild).Assembly.GetTypes()
    .Where(type => type is { IsClass: true, IsAbstract: false } && type.IsAssignableTo(typeof(T)))
    .OrderBy(type => type.FullName, StringComparer.Ordinal)
    .Select(type => (T)Activator.CreateInstance(type)!)];
