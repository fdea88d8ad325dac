namespace OVMod.SubSystem;

/// <summary>
/// A game system: the state of one feature that the server supplies. The registry creates it once and keeps it until
/// the program ends.
/// </summary>
public abstract class Base
{
    public string Name { get; private set; } = "";

    public void Initialize(string name) => Name = name;

    /// <summary>
    /// Fetches the system's data, then calls <paramref name="callback"/> or <paramref name="failed"/>. The default has no
    /// data and calls neither.
    /// </summary>
    public virtual bool Initialize(Action? callback, Action? failed = null) => true;

    public virtual void Reset() { }

    public virtual void LateUpdate() { }
}

public abstract class CollectionSystem : Base
{
    public override void Reset() { }
}

/// <summary>The registry of the game systems, in the order of their registration.</summary>
public static class Manager
{
    private static readonly OrderedDictionary<System.Type, Base> s_instanceTable = [];

    /// <summary>True after all systems were registered.</summary>
    public static bool Registered { get; set; }

    public static bool StartRegister() => !Registered;

    public static void EndRegister() => Registered = true;

    public static bool Register<T>() where T : Base, new()
    {
        if (Registered)
            return false;
        if (s_instanceTable.ContainsKey(typeof(T)))
        {
            Logger.Error("Already registered in table - name: " + typeof(T).FullName);
            return false;
        }
        var system = new T();
        system.Initialize(typeof(T).FullName!);
        s_instanceTable.Add(typeof(T), system);
        return true;
    }

    public static T? GetSystem<T>() where T : Base => s_instanceTable.TryGetValue(typeof(T), out var system) ? (T)system : null;

    public static void Reset()
    {
        foreach (var system in s_instanceTable.Values)
            system.Reset();
    }

    public static void LateUpdate()
    {
        for (var i = 0; i < s_instanceTable.Count; i++)
            s_instanceTable.GetAt(i).Value.LateUpdate();
    }
}
