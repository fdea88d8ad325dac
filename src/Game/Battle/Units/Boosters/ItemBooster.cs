namespace OVMod.Entity;

/// <summary>Makes a unit an item that breaks open at the first hit.</summary>
public class ItemBooster : ActorBooster
{
    public override void Init(Actor actor)
    {
        base.Init(actor);
        var list = new Stats.Collection();
        list.Add(new Stats.Stats(Stats.Type.MLI, 1));
        actor.StatController = new Stats.Controller(list);
        actor.StatController.Reset();
    }
}
