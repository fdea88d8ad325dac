namespace OVMod.Social;

/// <summary>Another player. The subclasses hold the data in a form that does not depend on the records of a request.</summary>
public abstract class Friend
{
    /// <summary>The id of the unit whose picture stands for the player.</summary>
    public string refid = "";

    public abstract string PID { get; }
    public abstract string Name { get; }
}

/// <summary>A player whom the server recommends.</summary>
public class OVRecomFriend : Friend
{
    public string pid = "", name = "", prof_img = "";

    public override string PID => pid;
    public override string Name => name;
}
