using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Says in plain words what the notice to change units means: who should take the weak unit's place, and by which key.</summary>
public sealed class ChangeAdvice : Component
{
    private const float Fade = 0.2f, PopScale = 1.2f;

    /// <summary>The alarm's volume. It must be heard over the fight.</summary>
    private const float Loudness = 2;

    private Widget m_plate = null!;
    private Sprite? m_face;
    private OVUIGrade? m_grade;
    private Label? m_name, m_key;

    /// <summary>The labels of the keys that bring in the waiting units.</summary>
    private Label[] m_keys = [];

    private AudioClip? m_sfxClip;

    private TagHandler? m_handler;

    /// <summary>The weak unit; null while there is nothing to say.</summary>
    private Entity.Character? m_unit;

    /// <summary>Who is named, and the number of his panel.</summary>
    private Instance.Character? m_member;
    private int m_dock;

    private static Entity.Character? Fighting => Scene.Play.Instance.OrNull()?.Participant?.GetActivatedCharacterEntity();

    public bool IsShown => m_unit is not null;

    protected override void OnCreate() => Bus.Listen(Message.CHARACTER_CHANGE_NOTICE, OnNotice);

    protected override void OnStart()
    {
        m_handler = Node.GetAbove<TagHandler>();
        m_plate.Alpha = 0;
    }

    private void OnNotice()
    {
        if (Fighting is not { Life: > 0 } unit || !NameFittest() || m_unit == unit)
            return;
        m_unit = unit;
        m_plate.Node.Scale = new Vector3(PopScale);
        OVTransform.ScaleTo(m_plate.Node, Vector3.One, Fade);
        Audio.Manager.Instance?.PlayUISfx(m_sfxClip, Loudness);
    }

    /// <summary>Shows who should come in. Returns false when nobody is fit.</summary>
    private bool NameFittest()
    {
        if (m_handler?.FindFittest() is not var (dock, member))
            return false;
        if ((dock, member) == (m_dock, m_member))
            return true;
        (m_dock, m_member) = (dock, member);
        Data.IconTable.SetIconToUISprite(m_face, member);
        m_grade.OrNull()?.SetGrade(member.Reference?.Grade ?? 0);
        m_name.Print(member.Name);
        m_key.Print(dock <= m_keys.Length ? m_keys[dock - 1].Text : "");
        return true;
    }

    /// <summary>The advice stays until the unit is relieved, falls or is repaired, or nobody who is fit can come any more.</summary>
    protected override void OnUpdate()
    {
        if (m_unit is not null && (m_unit != Fighting || m_unit is not { Life: > 0, IsTagOut: false } || !Relief.IsWeak(m_unit) || !NameFittest()))
            m_unit = null;
        m_plate.Alpha = Math.Clamp(m_plate.Alpha + (m_unit is null ? -1 : 1) * GameTime.Delta / Fade, 0, 1);
    }
}
