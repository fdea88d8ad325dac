/*
 * Indexes the configured vocations by name, so that a character's dodge cost is found through its
 * reference row. Initialize fills the table from m_vocationInfo; until then each cost is 0.
 */
using OVMod;
using OVMod.Template;

/// <summary>What dodging costs each vocation, and how fast the power for it comes back.</summary>
public sealed class OVVocationConfigure : SystemSingleton<OVVocationConfigure>
{
    public sealed class Vocation
    {
        public string m_vocation = "";
        public float m_dodgeCost;
    }

    public Vocation[] m_vocationInfo = [];
    public float m_maxDodgeValue = 100;
    public float m_dodgeChargeSpeed = 10;

    private readonly Dictionary<string, Vocation> m_vocationTable = new(StringComparer.Ordinal);

    public float MaxDodgeValue => m_maxDodgeValue;

    public float DodgeChargeSpeed => m_dodgeChargeSpeed;

    /// <summary>
    /// A character without a reference row, or with a vocation that is not in the table, dodges for
    /// 0.
    /// </summary>
    public float DodgeCost(OVMod.Instance.Character character) =>
        character.Reference is { } row && m_vocationTable.TryGetValue(row.Vocation, out var vocation) ? vocation.m_dodgeCost : 0;

    protected override void Initialize()
    {
        base.Initialize();
        // The first entry for a name wins; a later duplicate is only logged. Names are compared
        // with case.
        foreach (var info in m_vocationInfo)
            if (!m_vocationTable.TryAdd(info.m_vocation, info))
                Logger.Error("ALREADY EXIST VOCATION INFO - TYPE: " + info.m_vocation);
    }
}
