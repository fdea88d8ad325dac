using OVMod.Data;
using OVMod.Engine.Models;
using OVMod.Engine.Rendering;

namespace OVMod.UI.SiegeWar;

/// <summary>A battleship on the board: the player's larger and with a blue ring, another captain's repainted and with a red one.</summary>
public sealed class SiegeWarBattleShip : SiegeWarCarrier
{
    /// <summary>Ships are drawn oversized in the overview, and shrink to the close-up scale beside a planet in focus.</summary>
    private const float CloseUpScale = 0.55f, CloseUpSeconds = 0.75f, RadiusPerDistance = 0.043f;

    private Node? m_slotTransform, m_select, m_marks;
    private Node? m_sight;
    private SpriteView? m_iff;
    private Color m_localColour = Color.White, m_otherColour = Color.White, m_otherFlame = Color.White;
    private ToneSet? m_otherLivery;

    /// <summary>The size of the player's ships in the overview, as a multiple of that of other ships.</summary>
    private float m_localScale = 1;

    private Data.Ship? m_shipData;
    private Node? m_battleShipObject;
    private List<SpriteView> m_flames = [];

    /// <summary>Null for the ships of other captains.</summary>
    public Instance.Ship? Ship { get; private set; }

    public string? ShipRef => m_shipData?.Id;

    /// <summary>The point that the close view looks at. It lies below the keel, which keeps the lower part of the screen free.</summary>
    public Node Sight => m_sight ?? Node;

    /// <summary>The radius to pass to <see cref="SpaceMapController.SetFocusedMode"/> so that the ship fills the close view.</summary>
    public float CloseUpRadius => (m_battleShipObject.OrNull()?.Get<Entity.Ship>()?.m_radius ?? 0) * RadiusPerDistance;

    /// <summary>The voyage of another captain's ship.</summary>
    public SGW_SAILSHIP_INFO Voyage { get; set; }

    public void SetBattleShip(Instance.Ship battleShip) => SetBattleShip(battleShip.Reference, battleShip);

    public void SetBattleShip(Data.Ship battleShip) => SetBattleShip(battleShip, null);

    public void SelectShip(bool bSelect) => m_select.Reveal(bSelect);

    /// <summary>Sets the cell in the close view, or null for the overview. In the close view only the ships that lie there are shown.</summary>
    public void SetFocus(Point? cell)
    {
        var isHere = cell is not null && cell == Cell;
        m_marks.Reveal(cell is null);
        m_slotTransform.Reveal(cell is null || isHere);
        m_pathLineRenderer.OrNull()?.Enabled = cell is null;
        if (m_rotationAnchor.Alive())
            OVTransform.ScaleTo(m_rotationAnchor, new Vector3(isHere ? CloseUpScale : Ship is null ? 1 : m_localScale), CloseUpSeconds, "easeOutCubic");
    }

    protected override void OnMoving(bool isMoving)
    {
        foreach (var flame in m_flames)
            flame.Enabled = isMoving;
    }

    private void SetBattleShip(Data.Ship row, Instance.Ship? own)
    {
        (m_shipData, Ship) = (row, own);
        if (m_iff.Alive())
            m_iff.Colour = own is null ? m_otherColour : m_localColour;
        SelectShip(false);
        BuildBattleShip();
    }

    private void BuildBattleShip()
    {
        m_battleShipObject.OrNull()?.Destroy();
        m_battleShipObject = ShipTable.Instantiate(m_shipData);
        if (m_battleShipObject is null || !m_slotTransform.Alive())
            return;
        m_battleShipObject.Attach(m_slotTransform);
        m_battleShipObject.SetLayer(m_slotTransform.Layer);
        if (Ship is null && m_otherLivery is not null)
            m_battleShipObject.Get<Entity.Ship>()?.Repaint(m_otherLivery, m_otherFlame);
        // A sprite's size does not follow its parent's scale.
        m_flames = m_battleShipObject.GetAllBelow<SpriteView>(inactiveToo: true);
        foreach (var flame in m_flames)
            flame.Size *= m_slotTransform.Scale.X;
        OnMoving(IsMoving);
    }
}
