using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Life and state of one unit of the team.</summary>
public partial class CharInstanceStatusPanel : Panel
{
    private CharInstanceInfo? m_info;
    private ProgressBar? m_sliderLife, m_sliderSpecial;
    private Label? m_labelLife;
    private Character? m_character;
    private uint m_life = uint.MaxValue;

    public void SetCharacter(Player? player, Character? unit)
    {
        m_character = unit;
        Node.SetActive(unit is not null);
        UpdateStatus();
    }

    public void UpdateStatus()
    {
        m_life = uint.MaxValue;
        m_info.OrNull()?.SetCharacter(m_character);
    }

    protected override void OnLateUpdate()
    {
        if (m_character is not { } unit)
            return;
        if (m_sliderSpecial.Alive())
            m_sliderSpecial.Value = unit.GetEntity()?.CharacteristicCapacity ?? 1;
        var (life, most) = (unit.IsDie ? 0 : unit.StatController.Life, unit.StatController.MaxLife);
        if (life == m_life || most == 0)
            return;
        m_life = life;
        if (m_sliderLife.Alive())
            m_sliderLife.Value = (float)life / most;
        if (m_labelLife.Alive())
            m_labelLife.Text = Utils.Format("{0:n0} / {1:n0}", life, most);
    }
}
