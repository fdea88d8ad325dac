using OVMod.Data;
using OVMod.Template;

namespace OVMod;

/// <summary>Settings of the realm war.</summary>
public sealed class RvRConfigure : SystemSingleton<RvRConfigure>
{
    public enum AttrBonusType { Heat, Cold, Electro, Acid, _None }

    /// <summary>An element that a captain may take into a team battle.</summary>
    public sealed class AttrBonus
    {
        public AttrBonusType m_type;
        [Names("tb_buff")]
        public string m_buffId = "";
        public string m_iconName = "";
    }

    [Names("tb_stage")]
    public string m_unitBattleStage = "", m_battleShipStage = "";
    public Color m_defCellColor, m_redCellColor, m_blueCellColor;

    /// <summary>The bonuses in the order of their types.</summary>
    public AttrBonus[] m_attrBonusBuffDict = [];
    public string m_redCircleSprite = "rvr_graph_y", m_blueCircleSprite = "rvr_graph_b";
    public Color m_redStatusColor = new(1, 0, 0), m_blueStatusColor = new(0, 0, 1);

    /// <summary>The invader's ships, by difficulty.</summary>
    [Names("tb_battleship")]
    public string[] m_enemyShipIds = [];

    public static string RealmName(EREALM_TYPE realm) => realm switch
    {
        EREALM_TYPE.REALM_BLUE => TextTable.Localization("FREEDOM_COALITION"),
        EREALM_TYPE.REALM_RED => TextTable.Localization("WORLD_GOVERNMENT"),
        _ => "",
    };

    public Ship? GetEnemyShip(uint diffLevel) =>
        m_enemyShipIds.Length == 0 ? null : ShipTable.Instance.Find(m_enemyShipIds[Math.Min(diffLevel, m_enemyShipIds.Length - 1)]);

    public string GetAttrBonusIcon(AttrBonusType type) => Find(type)?.m_iconName ?? "";

    public Buff? GetAttrBonusBuff(AttrBonusType type) => Find(type) is { } bonus ? BuffTable.Instance.Find(bonus.m_buffId) : null;

    /// <summary>The colour of a cell, by the shares that the realms hold.</summary>
    public Color CellColor(float red, float blue) => red > blue ? m_redCellColor : blue > red ? m_blueCellColor : m_defCellColor;

    private AttrBonus? Find(AttrBonusType type) => type != AttrBonusType._None ? m_attrBonusBuffDict.ElementAtOrDefault((int)type) : null;
}
