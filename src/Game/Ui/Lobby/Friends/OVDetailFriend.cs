namespace OVMod.Social;

/// <summary>A confirmed friend with a level and the unit that stands for the friend.</summary>
public class OVDetailFriend : OVCertainFriend
{
    public string last_help_time = "", up_refid = "";
    public int level = 1, up_grade;
    public Data.Character? Character;

    public OVDetailFriend() { }

    public OVDetailFriend(OVCertainFriend friend)
    {
        CopyFrom(friend);
        refid = friend.refid;
    }

    public bool IsValidDetailInfo => refid.Length > 0;

    /// <summary>Copies everything but the unit row.</summary>
    public void CopyFrom(OVDetailFriend other)
    {
        base.CopyFrom(other);
        (refid, last_help_time, up_refid, level, up_grade) = (other.refid, other.last_help_time, other.up_refid, other.level, other.up_grade);
    }
}
