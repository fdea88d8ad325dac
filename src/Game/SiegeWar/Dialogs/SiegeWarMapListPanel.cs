using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Network;
using OVMod.SubSystem;

namespace OVMod.UI.SiegeWar;

/// <summary>The wars that can be looked at.</summary>
public sealed class SiegeWarMapListPanel : Panel
{
    private Node? m_sample;
    private readonly List<SiegeWarMapInfo> m_elementList = [];

    public void UpdateList(IEnumerable<Siegewar> siegewar, Action<Siegewar> onSelect)
    {
        m_elementList.ForEach(element => element.Node.Destroy());
        m_elementList.Clear();
        foreach (var war in siegewar)
        {
            var node = m_sample!.Clone(Node, Utils.Format("War{0}", war.Id));
            node.SetActive(true);
            m_elementList.Add(node.Get<SiegeWarMapInfo>()!);
            m_elementList[^1].SetData(war, onSelect);
        }
    }

    /// <summary>A war that stands alone needs no mark.</summary>
    public void UpdateSelect(Siegewar war) => m_elementList.ForEach(element => element.UpdateSelect(m_elementList.Count > 1 && element.War?.Id == war.Id));
}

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

    public void UpdateSelect(bool isSelected) => m_select.OrNull()?.SetActive(isSelected);

    public void OnSelectSlot()
    {
        if (War is not null)
            m_onSelect?.Invoke(War);
    }

    protected override void OnCreate() => Bus.Listen(Message.SGW_BATTLE_POINT_UPDATE, UpdateInfo);

    protected override void OnDestroy() => Bus.Unlisten(Message.SGW_BATTLE_POINT_UPDATE, UpdateInfo);
}
