using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI.RvR;

/// <summary>The badge of a realm: emblem, name, and its share of all that the two realms hold.</summary>
public class RealmInfo : Component
{
    private Sprite? m_iconSprite;

    /// <summary>Red, blue, the invader.</summary>
    private string[] m_realmIconNames = ["realm-red", "realm-blue", "realm-gauss"];
    private Label? m_realmNameLabel, m_shareLabel;
    private ProgressBar? m_shareSlider;
    private string[] m_realmSliderNames = ["bar-red", "bar-blue"];
    private RvRRankInfo? m_rankInfo;

    /// <summary>True when code sets the realm. Otherwise the component chooses it by itself.</summary>
    private bool m_manualType;
    private EREALM_TYPE m_realm;

    /// <summary>Used when no realm is set: true for the player's own, false for the other one.</summary>
    private bool m_isLocalPlayerRealm;

    public void SetRealm(EREALM_TYPE realm)
    {
        m_realm = realm;
        m_iconSprite.Reveal(realm != EREALM_TYPE.REALM_NONE);
        if (m_realmIconNames.ElementAtOrDefault((int)realm - 1) is { } icon)
            m_iconSprite.OrNull()?.Name = icon;
        m_realmNameLabel.Print(RvRSystem.RealmName(realm));
        if (m_shareSlider.OrNull()?.Foreground is Sprite fill)
            fill.Name = m_realmSliderNames[realm == EREALM_TYPE.REALM_RED ? 0 : 1];
        OnUpdateShareStatus();
    }

    public void OnUpdateShareStatus()
    {
        var share = RvRSystem.Instance?.Map.GetShareRate(m_realm) ?? 0;
        m_shareSlider.Fill(share);
        m_shareLabel.Print(Utils.Format("{0:0.0}%", share * 100));
    }

    protected override void OnCreate() => Bus.ListenFor(this, Message.RVR_UPDATE_BATTLE_POINT_STATUS, (Instance.BattlePoint _) =>
    {
        if (m_realm != EREALM_TYPE.REALM_NONE)
            OnUpdateShareStatus();
    });

    protected override void OnStart()
    {
        m_rankInfo ??= Node.GetBelow<RvRRankInfo>(true);
        if (m_manualType || PlayerManager.LocalPlayer is not { } player)
            return;
        if (m_realm != EREALM_TYPE.REALM_NONE)
            SetRealm(m_realm);
        else if (m_isLocalPlayerRealm)
        {
            SetRealm(player.AssignedRealm);
            m_rankInfo.OrNull()?.SetRank(player);
        }
        else
            SetRealm(player.AssignedRealm == EREALM_TYPE.REALM_RED ? EREALM_TYPE.REALM_BLUE : EREALM_TYPE.REALM_RED);
    }
}
