using OVMod.Instance;

namespace OVMod.SubSystem;

/// <summary>The state of the realm war.</summary>
public sealed partial class RvRSystem : Base
{
    public static RvRSystem? Instance => Manager.GetSystem<RvRSystem>();

    public Realm? LocalRealm => NotBuilt.Yet<Realm?>(null);

    /// <summary>The player is on the war's map.</summary>
    public bool IsEntered => NotBuilt.Yet(false);

    /// <summary>Goes to the war's map: one of the two is called.</summary>
    public bool Enter(Action? completeCallback, Action? errorCallback) => NotBuilt.Yet(true);

    public Point CalcRvRLocation(RealmInfo info) => NotBuilt.Yet(Point.None);
}
