/*
 * Fills the widgets of one point from its table row, its live status and the war's system.
 * SetBattlePoint stores the point and the board and runs UpdateInfo, which prints the row and then
 * calls the narrower update methods, so each of these can also run alone when just its part
 * changes. OnCreate ties them to the bus: a new character list renews the explorers, a new spot
 * list the spot, and a status message the whole display if it concerns the shown point.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.SubSystem;
using BattlePoint = OVMod.Instance.BattlePoint;

namespace OVMod.UI.RvR;

/// <summary>Shows the data of a point of the realm war. Templates leave out the widgets that they do not need.</summary>
public sealed class BattlePointInfo : Component
{
    /// <summary>The board, for distances; without one they are unknown.</summary>
    public RvRPlanarFigure? m_figure;

    /// <summary>Each status sprite is filled to its realm's share. If it is the foreground of a bar, the bar shows the share instead.</summary>
    private Sprite? m_iconSprite, m_localStatusSprite, m_opponentStatusSprite;
    private Label? m_nameLabel, m_descLabel, m_levelLabel, m_stateLabel, m_localNameLabel, m_opponentNameLabel, m_localStatusLabel, m_opponentStatusLabel;
    private Label? m_localPoints, m_opponentPoints, m_maxPointLabel;
    private Label? m_timeRequiredLabel, m_routeDistanceLabel, m_linearDistanceLabel, m_exploreTime, m_exploreExp, m_weatherLabel, m_weatherDescLabel;
    private OVUIGrade? m_grade;
    private StatInfo? m_statList;

    /// <summary>By supply slot.</summary>
    private ItemInfo[] m_localBoosterArray = [], m_opponentBoosterArray = [];
    /// <summary>
    /// Indexed by slot like the card arrays above. An array may be shorter than the number of
    /// slots, since lookups go through ElementAtOrDefault.
    /// </summary>
    private Label[] m_localBoosterLabel = [], m_opponentBoosterLabel = [], m_boosterNameLabel = [];
    private StatList[] m_localBoosterStatList = [];
    private CharInstanceInfo[] m_exploreInfoArray = [];
    private SpotInfo? m_spotInfo;

    /// <summary>
    /// Setting this alone redraws nothing; SetBattlePoint does both.
    /// </summary>
    public BattlePoint? BattlePoint { get; set; }

    /// <summary>
    /// Taken as present: the war's system must exist before an update that reads it.
    /// </summary>
    private static RvRSystem War => RvRSystem.Instance!;

    /// <summary>
    /// Leaving out the figure also clears the one set before, so the distances then read as
    /// unknown.
    /// </summary>
    public void SetBattlePoint(BattlePoint? point, RvRPlanarFigure? figure = null)
    {
        (BattlePoint, m_figure) = (point, figure);
        UpdateInfo();
    }

    public void UpdateInfo()
    {
        // Needs both the point and its table row. Without either, the widgets keep what they
        // showed before.
        if (BattlePoint is not { Reference: { } row })
            return;
        m_iconSprite?.Name = row.Prefab;
        m_nameLabel.Print(row.Name);
        m_descLabel.Print(row.Desc);
        m_grade?.SetGrade(row.Grade);
        m_exploreTime.Print(TextTable.MakeTimeText(row.Time));
        m_exploreExp.PrintNumber(row.Exp);
        m_statList?.SetStatList(row.EnvironmentBuff);
        // The weather is named after the first environment buff alone, while the stat list above
        // gets the whole EnvironmentBuff.
        var weather = BuffTable.Instance.Find(row.EnvBuffArray[0]);
        m_weatherLabel.Print(weather?.Name);
        m_weatherDescLabel.Print(weather?.Comment);
        UpdatePoints();
        UpdateWay();
        UpdateSpot();
        UpdateBoosterItems();
        UpdateExploreList();
    }

    /// <summary>
    /// Turns the point's red and blue values into local and opponent ones. With RedPoint 300 and
    /// BluePoint 100, a red player sees 300 as local and 100 as the opponent's; for a blue player
    /// the two swap.
    /// </summary>
    public void UpdatePoints()
    {
        if (BattlePoint is not { } point)
            return;
        ShowShare(m_localStatusSprite, m_localStatusLabel, War.LocalCircleSprite, War.LocalStatusColor, point.LocalStatus);
        ShowShare(m_opponentStatusSprite, m_opponentStatusLabel, War.OpponentCircleSprite, War.OpponentStatusColor, point.OpponentStatus);
        m_localNameLabel.Print(RvRSystem.RealmName(War.LocalRealm.Type));
        m_opponentNameLabel.Print(RvRSystem.RealmName(War.OpponentRealm.Type));
        m_localPoints.PrintNumber(War.IsLocalRed ? point.RedPoint : point.BluePoint);
        m_opponentPoints.PrintNumber(War.IsLocalRed ? point.BluePoint : point.RedPoint);
        m_maxPointLabel.PrintNumber(point.MaxPoint);
        m_stateLabel.Print(TextTable.Localization(StateOf(point)));
        // Where the other realm holds nothing, the defenders can only be the invader's.
        var isInvaders = point is { OpponentStatus: 0, LocalStatus: < 1 };
        // With the opponent at 0, a local share of 0.4 gives the invader text, but a share of 1
        // gives the defender text, as the point is then wholly held.
        m_levelLabel.Print(TextTable.Format(isInvaders ? "RVR_INVADER_LEVEL" : "RVR_DEFENDER_LEVEL", point.Reference?.DefenderLevel));
    }

    /// <summary>How far it is from the battleship, and how long that takes.</summary>
    public void UpdateWay()
    {
        if (BattlePoint is not { } point)
            return;
        // Without a board both distances are null, which DistanceText turns into the text for
        // unknown.
        var figure = m_figure.OrNull();
        m_routeDistanceLabel.Print(DistanceText(figure?.CalculateRouteDistance(point)));
        m_linearDistanceLabel.Print(DistanceText(figure?.CalculateLinearDistance(point)));
        var ship = War.LocalInfo;
        // Three cases: a resting ship shows the computed time from its current point; a ship bound
        // for this point shows the time left, rounded up and held at zero, so 4.2 seconds become 5
        // and -1.5 become 0; a ship bound elsewhere shows a dash.
        m_timeRequiredLabel.Print(!ship.IsMoving ? TextTable.MakeTimeText(War.CalculateTime(ship.CurPoint, point.Id, 0))
            : ship.DstPoint == point.Id ? TextTable.MakeTimeText(Math.Max(0, Math.Ceiling(ship.RemainedTime.TotalSeconds))) : "-");

        static string DistanceText(float? distance) => distance is null ? TextTable.Localization("UNKNOWN") : Utils.Format("{0:n0}", distance);
    }

    public void UpdateBoosterItems()
    {
        if (BattlePoint is not { Reference: { } row } point)
            return;
        ShowSupplies(row, War.IsLocalRed ? point.RedSupplies : point.BlueSupplies, m_localBoosterArray, m_localBoosterLabel);
        ShowSupplies(row, War.IsLocalRed ? point.BlueSupplies : point.RedSupplies, m_opponentBoosterArray, m_opponentBoosterLabel);
        // The buffs come from the table row and not from the supplies, so a slot's name and stats
        // show even while its supply is zero.
        for (var slot = 0; slot < row.SlotBuffArray.Count; slot++)
        {
            if (BuffTable.Instance.Find(row.SlotBuffArray[slot]) is not { } buff)
                continue;
            m_localBoosterStatList.ElementAtOrDefault(slot)?.SetStatList(buff.StatList);
            m_boosterNameLabel.ElementAtOrDefault(slot).Print(buff.Name);
        }
    }

    /// <summary>
    /// Without a point null goes on, and SetInfo then hides the spot's node.
    /// </summary>
    public void UpdateSpot() => m_spotInfo?.SetInfo(BattlePoint?.Spot);

    public void UpdateExploreList()
    {
        var units = BattlePoint is { } point ? PlayerManager.LocalPlayer?.GetExploreList(point.Id) : null;
        // Runs over the cards rather than the units: cards past the end of the list get null, and
        // units past the last card are not shown.
        for (var i = 0; i < m_exploreInfoArray.Length; i++)
            m_exploreInfoArray[i].SetCharacter(units?.ElementAtOrDefault(i));
    }

    /// <summary>Loads the captains who are stationed there, and shows them.</summary>
    public void OnOpenInfo()
    {
        if (BattlePoint is not { } point)
            return;
        // The answer comes through a callback, when this component may be gone. The captured point
        // stays the one that was asked for, even if BattlePoint has changed meanwhile.
        War.DetailInfo(point.Id, (red, blue) =>
        {
            if (this.Alive())
                DialogManager.Open<BattlePointInfoDialog>("RVR_BATTLE_POINT_INFO_DIALOG")?.SetBattlePoint(point, red, blue);
        }, null);
    }

    protected override void OnCreate()
    {
        Bus.ListenFor(this, Message.UPDATE_CHARACTER_LIST, UpdateExploreList);
        Bus.ListenFor(this, Message.RVR_UPDATE_SPOT_LIST, UpdateSpot);
        Bus.ListenFor(this, Message.RVR_UPDATE_BATTLE_POINT_STATUS, OnPointChanged);
    }

    /// <summary>
    /// The tests run from the strongest local claim downwards, and a share of 1 would pass the
    /// second one too, so their order matters. With the default of 0.5, a local share of 0.6 gives
    /// OURS, 0.3 against 0.7 gives THEIRS, and 0.4 against 0.4 gives CONTESTED. At 0.5 each, the
    /// local realm wins the tie.
    /// </summary>
    private static string StateOf(BattlePoint point)
    {
        var passable = Configure.Instance.GetSingle("RVR_PASSABLE_VALUE", 0.5f);
        return point.LocalStatus >= 1 ? "RVR_STATE_SECURED" : point.LocalStatus >= passable ? "RVR_STATE_OURS"
            : point.OpponentStatus >= passable ? "RVR_STATE_THEIRS" : "RVR_STATE_CONTESTED";
    }

    private static void ShowShare(Sprite? gauge, Label? label, string sprite, Color color, float share)
    {
        gauge?.Name = sprite;
        if (gauge?.Node.GetAbove<ProgressBar>() is { } bar && bar.Foreground == gauge)
            bar.Value = share;
        else
            gauge?.Amount = share;
        label?.Color = color;
        // The format multiplies by 100, so the share is a fraction: 0.2563 reads as 25.63 percent.
        label.Print(Utils.Format("{0:p2}", share));
    }

    /// <summary>
    /// The same index means the same slot in the supplies, in the row's SlotType and SlotMax, and
    /// in the cards and labels, so the row needs an entry for each supply. With 3 supplied of at
    /// most 10, the label reads 3/10. An item that the table lacks leaves its slot unchanged.
    /// </summary>
    private static void ShowSupplies(Data.BattlePoint row, uint[] supplies, ItemInfo[] cards, Label[] labels)
    {
        for (var slot = 0; slot < supplies.Length; slot++)
        {
            if (ItemTable.Instance.Find(row.SlotType[slot]) is not { } item)
                continue;
            cards.ElementAtOrDefault(slot)?.SetDBItem(item, (int)supplies[slot]);
            labels.ElementAtOrDefault(slot).Print(Utils.Format("{0}/{1}", supplies[slot], row.SlotMax[slot]));
        }
    }

    /// <summary>
    /// Compares ids, so a message that carries another object for the same point counts too. What
    /// is then shown still comes from BattlePoint, not from the message.
    /// </summary>
    private void OnPointChanged(BattlePoint point)
    {
        if (point.Id == BattlePoint?.Id)
            UpdateInfo();
    }
}
