using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A player in a friend list, with buttons for what can be done there.</summary>
public class FriendInfo : Component
{
    private Label? m_nameLabel, m_levelLabel, m_loginLabel;
    private Sprite? m_iconSprite;
    private RemoteImage? m_photoImage;
    private Button? m_giftButton, m_claimButton;
    private Node? m_acceptButton, m_deleteButton, m_whisperButton;

    /// <summary>Gauges: the share of a day that is left until the button can be used again.</summary>
    private Sprite? m_giftCoolTimeSprite, m_claimCoolTimeSprite;
    private DateTime m_gifted, m_claimed;

    /// <summary>How far the server's clock may run ahead of the game's.</summary>
    private static readonly TimeSpan s_clockSlack = TimeSpan.FromMinutes(1);

    public CFriend? Friend { get; private set; }

    public void SetFriend(CFriend friend)
    {
        Friend = friend;
        UpdateData();
    }

    public void UpdateData()
    {
        if (Friend is not { } friend)
            return;
        m_nameLabel.Print(friend.name);
        m_levelLabel.Print(Utils.Format("{0}", friend.level));
        m_loginLabel.Print(UCTime.TryParse(friend.loginDate, out var seen) && UCTime.Now - seen is { Ticks: > 0 } ago
            ? TextTable.Format("FRIENDS_SEEN", TextTable.MakeTimeText(ago))
            : "");
        var hasPhoto = m_photoImage.Alive() && friend.photoUrl.Length > 0;
        m_photoImage.OrNull()?.ResetProfile();
        m_photoImage.Reveal(hasPhoto);
        m_iconSprite.Reveal(!hasPhoto);
        if (hasPhoto)
            m_photoImage!.SetProfile(friend.id, friend.photoUrl);
        else if (CharacterTable.Instance.Find(friend.icon) is { } unit)
            IconTable.SetIconToUISprite(m_iconSprite, unit);
        var isFriend = friend.type == EFRIEND_TYPE.FRIEND;
        m_acceptButton.Reveal(friend.type is EFRIEND_TYPE.REQUESTED or EFRIEND_TYPE.RECOMMENDED);
        m_deleteButton.Reveal(friend.type != EFRIEND_TYPE.RECOMMENDED);
        m_whisperButton.Reveal(isFriend);
        m_giftButton.Reveal(isFriend);
        m_claimButton.Reveal(isFriend);
        m_gifted = UCTime.TryParse(friend.giftDate, out var gifted) ? gifted : default;
        m_claimed = UCTime.TryParse(friend.claimDate, out var claimed) ? claimed : default;
        UpdateCoolTimes();
    }

    protected override void OnLateUpdate() => UpdateCoolTimes();

    private void UpdateCoolTimes() =>
        Enabled = CoolDown(m_giftButton, m_giftCoolTimeSprite, m_gifted) | CoolDown(m_claimButton, m_claimCoolTimeSprite, m_claimed);

    /// <summary>Shows the wait of one button. Returns true while the button has to wait. A time ahead means that there is nothing to take.</summary>
    private static bool CoolDown(Button? button, Sprite? gauge, DateTime used)
    {
        if (!button.Alive())
            return false;
        var left = (float)Math.Clamp(1 - (UCTime.Now - used).TotalSeconds / Configure.SOCIAL_GIFT_COOL_TIME, 0, 1);
        if (gauge.Alive())
            gauge.Amount = used - UCTime.Now > s_clockSlack ? 0 : left;
        button.Enabled = left <= 0;
        return left > 0;
    }
}
