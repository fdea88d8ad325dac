namespace OVMod.Social;

/// <summary>Another player, in records that do not depend on the wire format.</summary>
public abstract class Friend
{
    /// <summary>The unit row that stands for the player.</summary>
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
