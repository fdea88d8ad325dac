using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A player's place in a ranking. A template may leave out any of the labels.</summary>
public abstract class RankerInfo : Component
{
    protected Label? m_nameLabel, m_rankLabel, m_leagueRankLabel, m_scoreLabel, m_leagueLabel, m_tierLabel;
    protected Sprite? m_leagueIcon, m_iconSprite;
    protected RemoteImage? m_photoImage;
    protected CRanker? m_ranker;
    protected CRanking? m_ranking;

    /// <summary>The names of the leagues, lowest first. They are also the names of sprites and title texts.</summary>
    protected virtual IReadOnlyList<string> NameTags => [];

    public virtual void SetInfo(CRanking? ranking)
    {
        m_ranking = ranking;
        UpdateStatus();
    }

    public virtual void SetInfo(CRanker? ranker)
    {
        m_ranker = ranker;
        SetInfo(ranker?.ranking);
    }

    protected virtual string GetLeagueName(uint league) => league < NameTags.Count ? TextTable.Localization("RANK_TITLE_" + NameTags[(int)league]) : "UNKNOWN";

    protected virtual string GetLeagueSpriteName(uint league) => league < NameTags.Count ? NameTags[(int)league] : "";

    protected virtual string GetTierName(uint tier) => Utils.Format("T{0}", tier);

    public virtual void UpdateStatus()
    {
        m_nameLabel.Print(m_ranker?.name ?? TextTable.Localization("NONAME"));
        if (m_ranking is { } ranking)
        {
            if (m_leagueIcon.Alive())
                m_leagueIcon.Name = GetLeagueSpriteName(ranking.league);
            m_leagueLabel.Print(GetLeagueName(ranking.league));
            m_tierLabel.Print(GetTierName(ranking.tier));
            m_rankLabel.PrintNumber(ranking.rank, "#,0;;-"); // a dash for whoever has no place yet
            m_leagueRankLabel.PrintNumber(ranking.leagueRank, "#,0;;-");
            m_scoreLabel.PrintNumber(ranking.score);
        }
        if (m_ranker is { } ranker)
            UpdatePicture(ranker);
    }

    /// <summary>Shows the player's photo or, without one, the unit that the player has chosen as a portrait.</summary>
    private void UpdatePicture(CRanker ranker)
    {
        var hasPhoto = m_photoImage.Alive() && !string.IsNullOrEmpty(ranker.photoUrl);
        m_photoImage.Reveal(hasPhoto);
        var unit = hasPhoto ? null : CharacterTable.Instance.Find(ranker.icon);
        m_iconSprite.Reveal(unit is not null);
        if (hasPhoto)
            m_photoImage!.SetProfile(ranker.uid, ranker.photoUrl!);
        else if (unit is not null)
            IconTable.SetIconToUISprite(m_iconSprite, unit);
    }
}
