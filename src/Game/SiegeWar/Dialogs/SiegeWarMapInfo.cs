using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Network;
using OVMod.SubSystem;

namespace OVMod.UI.SiegeWar;

/// <summary>A war, and how its planets are shared out.</summary>
public sealed class SiegeWarMapInfo : Component
{
    private Label? m_nameLable, m_localLabel, m_otherLabel, m_freeLabel;
    private Node? m_select;
    private Action<Siegewar>? m_onSelect;
    private int m_planets;

    public Siegewar? War { get; private set; }

    public void SetData(Siegewar war, Action<Siegewar> onSelect)
    {
        (War, m_onSelect) = (war, onSelect);
        m_planets = SiegewarPointTable.Instance.GetList(war.Id).Count(point => point.IsPlanet);
        UpdateInfo();
    }

    public void UpdateInfo()
    {
        if (War is null)
            return;
        var held = SiegeWarSystem.Instance?.GetPlanetInfo(War.Id)?.FindAll(planet => planet.UserIdx != 0) ?? [];
        var own = held.Count(planet => planet.UserIdx == NetworkUserInfo.Instance.UserIdx);
        m_nameLable.Print(War.Name);
        m_localLabel.PrintNumber(own);
        m_otherLabel.PrintNumber(held.Count - own);
        m_freeLabel.PrintNumber(m_planets - held.Count);
    }

    public void UpdateSelect(bool isSelected) => m_select.Reveal(isSelected);

    public void OnSelectSlot()
    {
        if (War is not null)
            m_onSelect?.Invoke(War);
    }

    protected override void OnCreate() => Bus.Listen(Message.SGW_BATTLE_POINT_UPDATE, UpdateInfo);
}
