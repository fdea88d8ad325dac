/*
 * Fills a player's card and keeps its life bar current. SetPlayer stores the player and calls
 * UpdateStatus, which writes the texts, picks the portrait through UpdateImage and shows or hides
 * the realm info. The life bar is separate: OnUpdate recomputes it, so it follows the members'
 * life without a call to UpdateStatus.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>The card of a player: name, level, portrait.</summary>
public class PlayerInfo : Component
{
    private Label? m_labelName, m_labelLevel;

    /// <summary>The life left in the team that is prepared for battle, as a share of its maximum.</summary>
    private ProgressBar? m_sliderTotalHP;
    private Sprite? m_iconSprite;
    private RemoteImage? m_photoImage;
    private RvR.RealmInfo? m_realmInfo;
    protected PlayerLevel? m_curLevelInfo, m_nextLevelInfo;
    protected Player? m_player;

    public virtual void SetPlayer(Player? player)
    {
        m_player = player;
        UpdateStatus();
    }

    public virtual void UpdateStatus()
    {
        if (m_player is null)
            return;
        m_labelName.Print(m_player.Name);
        m_curLevelInfo = PlayerLevelTable.Instance.Find(m_player.Level);
        m_nextLevelInfo = PlayerLevelTable.Instance.Find(m_player.Level + 1);
        // A level that the table does not know is shown as 1.
        m_labelLevel.Print(Utils.Format("{0}", m_curLevelInfo is null ? 1 : m_player.Level));
        UpdateImage();
        // Searched for once and then kept; inactive nodes count because the next line may have
        // hidden it.
        m_realmInfo ??= Node.GetBelow<RvR.RealmInfo>(inactiveToo: true);
        m_realmInfo.Reveal(PlayerManager.LocalPlayer is { AssignedRealm: not EREALM_TYPE.REALM_NONE });
    }

    /// <summary>Shows the player's photo or, without one, the icon of the unit that represents the player.</summary>
    public void UpdateImage()
    {
        // A photo needs both a living image component and a URL, so a card without the component
        // falls back to the icon.
        var hasPhoto = m_photoImage.Alive() && !string.IsNullOrEmpty(m_player?.PhotoUrl);
        m_photoImage.Reveal(hasPhoto);
        m_iconSprite.Reveal(!hasPhoto);
        if (hasPhoto)
            m_photoImage!.SetProfile(m_player!.Id, m_player.PhotoUrl!);
        else if (m_iconSprite.Alive() && CharacterTable.Instance.Find(m_player?.RepresentImage) is { } unit)
            IconTable.SetIconToUISprite(m_iconSprite, unit);
    }

    protected override void OnUpdate()
    {
        if (!m_sliderTotalHP.Alive() || m_player?.PreparedTeam is not { } team)
            return;
        float life = 0, most = 0;
        foreach (var member in team.BattleOrder)
            if (member is not null)
                (life, most) = (life + member.StatController.Life, most + member.StatController.MaxLife);
        // Life is summed before dividing: members with 300 of 500 and 0 of 500 give 300 / 1000 =
        // 0.3. A team without members has a maximum of 0 and shows an empty bar.
        m_sliderTotalHP.Value = most > 0 ? life / most : 0;
    }
}
