using OVMod.Instance;

namespace OVMod.SubSystem;

/// <summary>The state of the realm war.</summary>
public sealed partial class RvRSystem : Base
{
    public static RvRSystem? Instance => Manager.GetSystem<RvRSystem>();

    public Realm? LocalRealm => NotBuilt.Yet<Realm?>(null);

    public Point CalcRvRLocation(RealmInfo info) => NotBuilt.Yet(Point.None);
}
