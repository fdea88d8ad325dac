using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>
/// Presents the units among a dialog's rewards, one after another, on a stand of its own: large, with the name and the words of
/// each.
/// </summary>
public sealed class RewardArrival : Component
{
    private const string Layer = "Display";
    private const float UnitSeconds = 4, SmallSlot = 0.62f;

    /// <summary>The most rewards that have room at full size beside a unit. More stand there small and without their names.</summary>
    private const int MostLarge = 3;

    private Node m_stand = null!;
    private Widget m_rewardPosition = null!, m_confirmPosition = null!;
    private CharInstanceInfo? m_card;

    /// <summary>Shown anew for each unit, so that its animations begin again.</summary>
    private Node? m_flash;
    private AudioClip? m_sfxArrival;
    private Entity.Character? m_shown;

    /// <summary>Where the slots of all rewards stand while units are presented.</summary>
    public Node RewardPosition => m_rewardPosition.Node;

    /// <summary>Where the dialog's button stands meanwhile: so far from the right side and the foot.</summary>
    public Widget ConfirmPosition => m_confirmPosition;

    public void Present(List<Instance.Character> units)
    {
        Node.SetActive(true);
        Run(Parade(units));
    }

    /// <summary>Fits the row of slots between the left margin and the button. Returns whether the slots have room for their names.</summary>
    public bool MakeRoom(int columns, float slotWidth)
    {
        var scale = columns > MostLarge ? SmallSlot : 1;
        m_rewardPosition.Node.Scale = new Vector3(scale);
        m_rewardPosition.Left += slotWidth / 2 * (columns * scale - 1);
        return scale == 1;
    }

    private IEnumerator<Wait> Parade(List<Instance.Character> units)
    {
        foreach (var unit in units)
        {
            if (m_shown.Alive())
            {
                yield return Wait.RealSeconds(UnitSeconds);
                m_shown.Node.Destroy();
            }
            m_card.OrNull()?.SetCharacter(unit);
            m_flash.Reveal(false);
            m_flash.Reveal(true);
            Audio.Manager.Instance?.PlayUISfx(m_sfxArrival);
            m_shown = Entity.Character.InstantiateCharacterForShow(unit, Vector3.Zero, Quaternion.Identity, null);
            if (m_shown is null)
                continue;
            m_shown.Node.Attach(m_stand);
            m_shown.Node.SetLayer(Layers.Index(Layer));
            m_shown.Appearance(true, 0);
        }
    }
}
