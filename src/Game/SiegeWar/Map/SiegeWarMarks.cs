/*
 * Draws the marks that lie over the board: cell outlines in the holder's colour, and screen plates
 * that track a node. Follow gives a plate its target, and OnLateUpdate then projects that target
 * through the main camera each frame and destroys the plate once the target is gone. The ship
 * plate adds a countdown for its Carrier, and the point plate shows a Tile's name, grade and
 * holder and passes touches to OnFocusedCallback.
 */
using OVMod.Data;
using OVMod.Engine.Rendering;
using OVMod.Engine.Ui;
using OVMod.TileMap;

namespace OVMod.UI.SiegeWar;

/// <summary>Whose a planet is.</summary>
public enum SiegeOwner { Nobody, Local, Other }

/// <summary>The outline of a cell. Around a planet it takes the holder's colour.</summary>
public sealed class SiegeWarArea : Component
{
    private LineView? m_outline;
    private SpriteView? m_glow;
    private Color m_colour = Color.White, m_localColour = Color.White, m_otherColour = Color.White;
    private float m_alpha = 1;

    public SiegeOwner Owner { get; private set; }

    public void SetOwner(SiegeOwner owner)
    {
        Owner = owner;
        UpdateStatus();
    }

    public void SetAlpha(float alpha)
    {
        m_alpha = alpha;
        UpdateStatus();
    }

    /// <summary>
    /// Works only from Owner and m_alpha, so repeated calls give the same result. At alpha 0 the
    /// whole node is switched off, and a later call with a higher alpha switches it on again.
    /// </summary>
    public void UpdateStatus()
    {
        var colour = Owner switch { SiegeOwner.Local => m_localColour, SiegeOwner.Other => m_otherColour, _ => m_colour };
        m_outline.OrNull()?.Colour = colour.WithAlpha(colour.A * m_alpha);
        m_glow.OrNull()?.Colour = colour * m_alpha;
        Node.SetActive(m_alpha > 0);
    }
}

/// <summary>A plate on the screen that stays with something on the board.</summary>
[Order(Orders.FloatingWidgets)]
public class SiegeWarPlate : Component
{
    private Node? m_target;
    private Vector3 m_offset;

    public Node? Target => m_target.OrNull();

    public void Follow(Node target, Vector3 offset)
    {
        (m_target, m_offset) = (target, offset);
        // Places the plate at once instead of at the next late update. The call is virtual, so a
        // derived plate refreshes its own content here too.
        OnLateUpdate();
        Node.Jump();
    }

    /// <summary>
    /// A target behind the camera has a Z of 0 or less and would still project to a point, so the
    /// plate goes to (-1, -1), outside the viewport. Without a camera it keeps its last position.
    /// </summary>
    protected override void OnLateUpdate()
    {
        if (!m_target.Alive())
            Node.Destroy();
        else if (DisplayGroup.IsValidInstance && DisplayGroup.Instance!.m_mainCamera.OrNull()?.ToViewport(m_target.WorldPosition + m_offset) is { } seen)
            Node.Position = new Vector3(UiRoot.FromViewport(seen.Z > 0 ? new Vector2(seen.X, seen.Y) : -Vector2.One), 0);
    }
}

/// <summary>The time that is left of a voyage, over the ship.</summary>
public sealed class SiegeWarShipPlate : SiegeWarPlate
{
    private Node? m_group;
    private Label? m_remainedTime;

    public SiegeWarCarrier? Carrier { get; set; }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        // Hides only the group, so the plate keeps following and reappears with the next voyage.
        m_group.OrNull()?.SetActive(Carrier is { IsMoving: true });
        if (Carrier is { IsMoving: true })
            m_remainedTime.PrintMinutes(UCTime.CalcRemainedSecondsTo(Carrier.EndTime));
    }
}

/// <summary>The plate of a planet or a station. It and the body above it are touched to go there.</summary>
public sealed class SiegeWarPoint : SiegeWarPlate
{
    private Label? m_nameLabel, m_holderLabel;

    /// <summary>A line in the holder's colour.</summary>
    private Engine.Ui.Sprite? m_areaSprite;
    private GradeLook? m_grade;
    private Color m_freeColour = Color.White, m_localColour = Color.White, m_otherColour = Color.White;

    public Tile? Tile { get; private set; }

    public Action<Tile>? OnFocusedCallback { get; set; }

    public void Init(Tile tile)
    {
        Tile = tile;
        var point = tile.GetInfo<SiegewarPoint>();
        m_nameLabel.Print(point?.Name);
        m_grade.OrNull()?.Node.SetActive(point is { IsPlanet: true });
        m_grade.OrNull()?.SetGrade(point?.Grade ?? 1);
        // Starts without a holder; the board's own update supplies the planet's holder later.
        UpdatePoint(point is { IsStation: true } ? TextTable.Localization("SIEGE_HARBOUR") : "", SiegeOwner.Nobody);
    }

    public void UpdatePoint(string holder, SiegeOwner owner)
    {
        var colour = owner switch { SiegeOwner.Local => m_localColour, SiegeOwner.Other => m_otherColour, _ => m_freeColour };
        m_holderLabel.Print(holder);
        if (m_holderLabel.Alive())
            m_holderLabel.Color = colour;
        if (m_areaSprite.Alive())
            m_areaSprite.Color = colour;
    }

    public void OnOpenInfo()
    {
        if (Tile is not null)
            OnFocusedCallback?.Invoke(Tile);
    }
}

internal static class ClockPrinting
{
    /// <summary>Minutes and seconds, without garbage.</summary>
    public static void PrintMinutes(this Label? label, double seconds)
    {
        // Rounds up, so 00:00 appears only when no time is left: 61.2 seconds become 62 and print
        // as 01:02. Negative values count as 0.
        var whole = (int)Math.Ceiling(Math.Max(0, seconds));
        // Enough for any int: at most 8 digits of minutes, the colon and 2 digits of seconds.
        Span<char> text = stackalloc char[16];
        (whole / 60).TryFormat(text, out var length, "00", Utils.Culture);
        // Moves length past the colon, where the seconds are written next.
        text[length++] = ':';
        (whole % 60).TryFormat(text[length..], out var more, "00", Utils.Culture);
        label.OrNull()?.SetText(text[..(length + more)]);
    }
}
