namespace OVMod.Instance;

public sealed class PvPRemotePlayer : RemotePlayer
{
    public CPvPInfo? PvPInfo { get; private set; }

    public bool Debuff { get; private set; }

    public void Initialize(SPlayerInfo? Player, CPvPInfo? Info, bool isDebuff)
    {
        if (Player is not { } info || Info is null)
            return;
        Id = info.PlayerId;
        Name = info.Name;
        Level = info.Lev;
        PrepareItemInven(info.ItemInfo);
        PrepareCharInven(info.UnitInfo);
        PrepareTeams(info.TeamInfo);
        ActivateTeam((int)info.ActiveTeam);
        PvPInfo = Info;
        Debuff = isDebuff;
        Initialize(Player);
    }
}
