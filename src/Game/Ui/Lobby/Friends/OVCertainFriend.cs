namespace OVMod.Social;

/// <summary>A confirmed friend.</summary>
public class OVCertainFriend : Friend
{
    public string fid = "", fname = "", fprof_img = "", login_datetime = "", last_present_time = "";

    public override string PID => fid;
    public override string Name => fname;

    /// <summary>No present has been sent in the last 24 hours.</summary>
    public bool IsReadyToPresent => FriendSystem.IsADayAgo(last_present_time);

    public void CopyFrom(OVCertainFriend other) =>
        (fid, fname, fprof_img, login_datetime, last_present_time) = (other.fid, other.fname, other.fprof_img, other.login_datetime, other.last_present_time);
}
