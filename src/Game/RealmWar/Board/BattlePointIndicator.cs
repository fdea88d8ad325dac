using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI.RvR;

/// <summary>The marker of a point: its name, the level of its defenders, who holds how much of it, and the place to click. What its template leaves out is not shown.</summary>
public sealed class BattlePointIndicator : Component
{
    private Sprite? m_shareBlue, m_shareRed, m_pointIconSprite, m_areaSprite, m_diffSprite;
    private Label? m_nameLabel, m_levelLabel, m_sharesLabel;

    /// <summary>Shown while the board is dragged.</summary>
    private Node? m_floatingInfoGroup;

    /// <summary>Names of the badges; the first is for grade 1.</summary>
    private string[] m_diffSpriteNames = [];
    private OVUIGrade? m_grade;
    private SpotInfo? m_spotInfo;

    /// <summary>The realm that always owns the point, or the value for no realm when both fight for it.</summary>
    private EREALM_TYPE m_realm;

    /// <summary>Called when the marker is clicked.</summary>
    public Action<BattlePointIndicator, bool>? OnFocusedCallback { get; set; }

    public BattlePoint? BattlePoint { get; private set; }

    public void Init(BattlePoint battlePoint, Action<BattlePointIndicator, bool>? focusedCallback)
    {
        (BattlePoint, OnFocusedCallback) = (battlePoint, focusedCallback);
        if (battlePoint.Reference is { IsBase: true } home)
            m_realm = home.Realm;
        m_nameLabel.Print(battlePoint.Reference?.Name);
        m_levelLabel.Print(Utils.Format("Lv {0}", battlePoint.Reference?.DefenderLevel));
        UpdateStatus();
    }

    public void UpdateStatus()
    {
        if (BattlePoint is not { Reference: { } row } point)
            return;
        if (row.Prefab.Length > 0)
            m_pointIconSprite?.Name = row.Prefab;
        var (red, blue) = m_realm == EREALM_TYPE.REALM_NONE ? (point.RedStatus, point.BlueStatus)
            : (m_realm == EREALM_TYPE.REALM_RED ? 1 : 0, m_realm == EREALM_TYPE.REALM_BLUE ? 1 : 0);
        m_shareRed?.Amount = red;
        m_shareBlue?.Amount = blue;
        m_sharesLabel.Print(Utils.Format("[FF9A9D]{0:0}%[-]  [9CC2FF]{1:0}%[-]", red * 100, blue * 100));
        var badge = m_diffSpriteNames.ElementAtOrDefault((int)row.Grade - 1);
        m_diffSprite?.Node.SetActive(badge is not null);
        if (badge is not null)
            m_diffSprite?.Name = badge;
        m_grade?.SetGrade(row.Grade);
        UpdateSpot();
        if (RvRConfigure.Instance is { } settings)
            m_areaSprite?.Color = settings.CellColor(red, blue);
    }

    public void UpdateStatus(BattlePoint point)
    {
        if (point.Id == BattlePoint?.Id)
            UpdateStatus();
    }

    public void UpdateSpot() => m_spotInfo?.SetInfo(BattlePoint?.Spot);

    public void OnOpenInfo() => OnFocusedCallback?.Invoke(this, true);

    public void ShowFloatingInfo(bool show) => m_floatingInfoGroup?.SetActive(show);

    protected override void OnCreate()
    {
        Bus.ListenFor(this, Message.RVR_UPDATE_BATTLE_POINT_STATUS, (Action<BattlePoint>)UpdateStatus);
        Bus.ListenFor(this, Message.RVR_UPDATE_SPOT_LIST, UpdateSpot);
    }
}
