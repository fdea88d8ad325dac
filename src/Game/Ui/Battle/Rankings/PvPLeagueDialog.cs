using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Lists the leagues of the arenas with the score at which each begins.</summary>
public sealed class PvPLeagueDialog : Dialog
{
    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var place in Node.GetAllBelow<LeagueInfo>())
        {
            var league = PvPTeamplayInfoTable.Instance.Find(place.m_id);
            place.m_nameLabel.Print(league?.Title);
            place.m_scoreLabel.PrintNumber((long)(league?.Min ?? 0));
        }
    }
}

/// <summary>The entry of a league; the id is that of its table row.</summary>
public sealed class LeagueInfo : Component
{
    public string m_id = "";
    public Label? m_nameLabel, m_scoreLabel;
}
