using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>
/// Tells the player to change the unit before it falls, with the key that brings in the fittest other one. It speaks up once
/// for each drop of life, again when half of the rest is lost, and when a weak unit enters another area, but only if somebody
/// can come.
/// </summary>
public sealed class ChangeAdvice : Component
{
    /// <summary>The advice stays for some seconds, and then as long as the unit is weak or goes on losing life.</summary>
    private const float StayAtLeast = 4, Stay = 12, Fade = 0.2f, PopScale = 1.2f;

    /// <summary>Up to this share of life the advice comes after any hit; up to the other one if the unit would fall within so many seconds.</summary>
    private const float Low = 0.35f, Threatened = 0.5f, Soon = 10;

    /// <summary>The rate of the loss is that of the last seconds, which are measured in steps.</summary>
    private const float Measured = 4, Step = 0.5f;

    /// <summary>After so many seconds without a loss, the next one counts as a new drop.</summary>
    private const float Calm = 8;

    /// <summary>The alarm's volume. It must be heard over the fight.</summary>
    private const float Loudness = 2;

    private readonly Queue<float> m_shares = [];
    private Widget m_plate = null!;
    private Button m_button = null!;
    private Sprite? m_face;
    private Label? m_name, m_key;

    /// <summary>The labels of the keys that bring in the waiting units.</summary>
    private Label[] m_keys = [];

    /// <summary>What makes room for the advice.</summary>
    private Node? m_hidden;
    private AudioClip? m_sfxClip;

    private TagHandler? m_handler;
    private Entity.Character? m_unit;

    /// <summary>The share of life at which the advice came last; 1 before it has.</summary>
    private float m_toldAt = 1;
    private int m_dock, m_area;
    private float m_untilStep, m_shownFor = Stay, m_calm;

    /// <summary>Called by a press on the advice.</summary>
    public void OnAccept() => m_handler?.ChangeCharacter(m_dock);

    protected override void OnStart()
    {
        m_handler = Node.GetAbove<TagHandler>();
        m_plate.Alpha = 0;
        m_button.Allow(false);
    }

    protected override void OnUpdate()
    {
        if (Scene.Play.Instance.OrNull() is not { } scene || m_handler is null)
            return;
        var unit = scene.Participant?.GetActivatedCharacterEntity();
        if (unit != m_unit)
        {
            (m_unit, m_toldAt, m_untilStep, m_shownFor) = (unit, 1, 0, Stay);
            m_shares.Clear();
        }
        if (unit is { Life: > 0, MaxLife: > 0 } && !unit.IsTagOut && scene.IsPhasePlaying)
            Watch((float)unit.Life / unit.MaxLife, scene.Phase);
        else
            m_shownFor = Stay;
        m_shownFor += GameTime.Delta;
        m_plate.Alpha = Math.Clamp(Math.Min(m_shownFor, Stay - m_shownFor) / Fade, 0, 1);
        m_button.Allow(m_shownFor < Stay);
    }

    private void Watch(float share, int area)
    {
        var isEntering = area != m_area;
        m_area = area;
        if ((m_untilStep -= GameTime.Delta) <= 0)
        {
            m_untilStep = Step;
            m_shares.Enqueue(share);
            if (m_shares.Count > Measured / Step)
                m_shares.Dequeue();
        }
        var loss = m_shares.Peek() - share;
        m_calm = loss > 0 ? 0 : m_calm + GameTime.Delta;
        var fittest = share <= Threatened ? m_handler!.FindFittest(share) : null;
        if (m_shownFor > StayAtLeast && m_shownFor < Stay - Fade)
            Remain(share <= Low ? fittest : null);
        if (isEntering || share > Threatened || m_calm > Calm)
            m_toldAt = 1;
        var isInDanger = share <= Low && (isEntering || loss > 0) || share <= Threatened && share * Measured < Soon * loss;
        if (isInDanger && share <= m_toldAt / 2 && m_shownFor >= StayAtLeast && fittest is { } next)
            Show(next.Dock, next.Member, share);
    }

    /// <summary>Keeps the advice up while the unit is weak and somebody can come; otherwise it goes once the loss has stopped.</summary>
    private void Remain((int Dock, Instance.Character Member)? fittest)
    {
        if (fittest is { } next)
        {
            m_shownFor = StayAtLeast;
            if (next.Dock != m_dock)
                Name(next.Dock, next.Member);
        }
        else if (m_calm > 0)
        {
            m_shownFor = Stay - Fade;
        }
    }

    private void Name(int dock, Instance.Character member)
    {
        m_dock = dock;
        Data.IconTable.SetIconToUISprite(m_face, member.Reference);
        m_name.Print(member.Name);
        m_key.Print(dock <= m_keys.Length ? m_keys[dock - 1].Text : "");
    }

    private void Show(int dock, Instance.Character member, float share)
    {
        (m_toldAt, m_shownFor) = (share, 0);
        Name(dock, member);
        m_hidden.Reveal(false);
        m_plate.Node.Scale = new Vector3(PopScale);
        OVTransform.ScaleTo(m_plate.Node, Vector3.One, Fade);
        Audio.Manager.Instance?.PlayUISfx(m_sfxClip, Loudness);
    }
}
