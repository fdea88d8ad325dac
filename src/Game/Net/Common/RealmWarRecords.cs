namespace Common;

/// <summary>A player stationed at a battle point.</summary>
public sealed class CConsociate(in RVR_CONSOCIATE_INFO info)
{
    public string icon { get; set; } = info.Icon;
    public string name { get; set; } = info.szName;
}

/// <summary>The state of one battle point: both realms' points and supply slots, and the event under way.</summary>
public sealed class CRvRBattlePoint(in RVR_BATTLEPOINT_INFO info)
{
    public uint bluePoints { get; set; } = info.BluePoints;
    public uint blueSupSlot1 { get; set; } = info.BlueSupSlot1;
    public uint blueSupSlot2 { get; set; } = info.BlueSupSlot2;
    public uint blueSupSlot3 { get; set; } = info.BlueSupSlot3;
    public string id { get; set; } = info.Id;
    public uint maxPoints { get; set; } = info.MaxPoints;
    public uint pointId { get; set; } = info.PointId;
    public uint redPoints { get; set; } = info.RedPoints;
    public uint redSupSlot1 { get; set; } = info.RedSupSlot1;
    public uint redSupSlot2 { get; set; } = info.RedSupSlot2;
    public uint redSupSlot3 { get; set; } = info.RedSupSlot3;
    public string spotEvent { get; set; } = info.SpotEvent;
}

public sealed class CRvRSpot
{
    public uint pointId { get; set; }
    public string spotId { get; set; } = "";
}

/// <summary>A technology of a realm. Those that the server does not list exist too, at level 0.</summary>
public sealed class CRvRTechnology
{
    public CRvRTechnology()
    {
    }

    public CRvRTechnology(in RVR_TECHNOLOGY_INFO info)
    {
        exp = info.Exp;
        level = info.Level;
        refId = info.RefId;
    }

    public uint exp { get; set; }
    public uint level { get; set; }
    public string refId { get; set; } = "";
}
