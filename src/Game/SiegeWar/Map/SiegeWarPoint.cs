using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.TileMap;

namespace OVMod.UI.SiegeWar;

/// <summary>The plate of a planet or a station. A click on it, or on the body above it, opens the place.</summary>
public sealed class SiegeWarPoint : Floater
{
    private Label? m_nameLabel, m_holderLabel;

    /// <summary>The line at the side of the planet's name plate, in the holder's colour.</summary>
    private Engine.Ui.Sprite? m_areaSprite;
    private OVUIGrade? m_grade;
    private Color m_freeColour = Color.White, m_localColour = Color.White, m_otherColour = Color.White;

    public Tile? Tile { get; private set; }

    public Action<Tile>? OnFocusedCallback { get; set; }

    public void Init(Tile tile)
    {
        Tile = tile;
        UpdateStatus();
    }

    /// <summary>Shows the point's name, without a holder or a grade.</summary>
    public void UpdateStatus()
    {
        var point = Tile?.GetInfo<SiegewarPoint>();
        m_nameLabel.Print(point?.Name);
        m_grade.Reveal(false);
        UpdatePoint(point is { IsStation: true } ? TextTable.Localization("SIEGE_HARBOUR") : "", SiegeOwner.Nobody);
    }

    public void UpdateGarde(uint grade)
    {
        m_grade.Reveal(true);
        m_grade.OrNull()?.SetGrade(grade);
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
