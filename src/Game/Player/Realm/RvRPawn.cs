namespace OVMod.Instance;

/// <summary>A player's battleship on its way between two battle points.</summary>
public sealed class RvRPawn
{
    public string? pid;
    public string ship_id = "BS000001";
    public uint cur_point;

    /// <summary>0 for none.</summary>
    public uint dst_point;
    public float mv_speed;
    public string? mv_start_time;
    public string? mv_end_time;

    public bool IsMoving => dst_point != 0 && dst_point != cur_point
        && !string.IsNullOrEmpty(mv_start_time) && !string.IsNullOrEmpty(mv_end_time);

    public DateTime StartDateTime => UCTime.Parse(mv_start_time);

    public DateTime EndDateTime => UCTime.Parse(mv_end_time);
}

/// <summary>A player stationed at a battle point.</summary>
public sealed class RvRStationedPlayer
{
    public string? pid;
    public string? icon;
    public string? rank;
    public string? ship_id;
}
