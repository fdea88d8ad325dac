/*
 * Sets up a PvP opponent from its player info and match record; if either cannot be taken,
 * Initialize returns before teams, PvPInfo or Debuff are set.
 */
namespace OVMod.Instance;

public sealed class PvPRemotePlayer : RemotePlayer
{
    public CPvPInfo? PvPInfo { get; private set; }

    public bool Debuff { get; private set; }

    public void Initialize(SPlayerInfo? Player, CPvPInfo? Info, bool isDebuff)
    {
        if (Info is null || !TryTake(Player, out var info))
            return;
        PrepareTeams(info.TeamInfo);
        ActivateTeam((int)info.ActiveTeam);
        PvPInfo = Info;
        Debuff = isDebuff;
        Initialize(Player);
    }
}
