namespace OVMod.Template;

/// <summary>
/// A component with one shared instance: the first one created in a scene. Code that can do without it checks
/// <see cref="IsValidInstance"/> first.
/// </summary>
public abstract class Singleton<T> : Component where T : Singleton<T>
{
    private static T? s_instance;

    public static bool IsValidInstance => s_instance.Alive();

    public static T? Instance
    {
        get
        {
            if (!s_instance.Alive())
                Log.Warning("Invalid instance - " + typeof(T).FullName);
            return s_instance.OrNull();
        }
    }

    public virtual bool IsValidStatus => true;

    protected virtual void Initialize() { }

    protected override void OnCreate()
    {
        if (s_instance.Alive())
        {
            Log.Info("Already allocated instance. Instance type: " + typeof(T).FullName);
            return;
        }
        s_instance = (T)this;
        Initialize();
    }

    protected virtual void Reset() { }

    /// <summary>Resets the instance, if there is one, to its starting state.</summary>
    public static void ResetSystem() => s_instance.OrNull()?.Reset();
}

/// <summary>A singleton that survives scene switches, if its object is a root.</summary>
public abstract class SystemSingleton<T> : Singleton<T> where T : SystemSingleton<T>
{
    protected override void Initialize()
    {
        base.Initialize();
        if (Node.Parent is null)
            Node.Persist();
    }
}

/// <summary>One instance of a plain class, made at its first use.</summary>
public abstract class TSingleton<T> where T : TSingleton<T>, new()
{
    public static T Instance { get; set; } = new();

    public virtual bool Initialize() => true;

    /// <summary>Replaces the instance. References to the old one are then outdated.</summary>
    public virtual void Reset() => Instance = new T();
}
