using OVMod.Engine.Motion;
using OVMod.Engine.Rendering;

namespace OVMod.Entity;

/// <summary>
/// A mech, in a battle, on the deck or in the hangar. It is built from an owned unit or from a table row: model, weapon and
/// backpack, clips, actions, techniques and paint. Creation, equipment and the special move are in the other parts of the
/// class.
/// </summary>
public partial class Character : Actor
{
    public AudioClip? m_sfxBoosting;
    public ParticleView? m_boosterEffect;
    public Decal? m_decal;

    /// <summary>When false, the legs do not react to movement, because the unit stands on something that moves.</summary>
    public bool m_walks = true;

    private ModelView[] m_baseRendererArray = [];
    private Data.Character? m_reference;
    private Skin? m_skin;
    private Node? m_model;
    private Fx.Booster[]? m_attachedBoosterArray;

    /// <summary>The owned unit that this object shows; null when it was built from a table row.</summary>
    public Instance.Character? RefCharacter { get; private set; }

    public Data.Character? Reference => m_reference;

    /// <summary>Whom the unit attacks for its player.</summary>
    public Aim Aim => field ??= new Aim(this);

    public override uint Grade => m_reference?.Grade ?? 0;

    public override float MovementSpeed => base.MovementSpeed * m_movingSpeedFactor;

    public override float SubProgressiveValue => Weapon?.Progressive ?? base.SubProgressiveValue;

    protected override void OnCreate()
    {
        base.OnCreate();
        IsSmartType = true;
    }

    /// <summary>Does nothing else: the model, which comes later, brings the parts for which the base class looks.</summary>
    protected override void Init() => m_boosterEffect.OrNull()?.Stop();

    protected override bool PrepareComponents()
    {
        if (!base.PrepareComponents())
            return false;
        CollectModelParts();
        return true;
    }

    private void CollectModelParts()
    {
        m_baseRendererArray = m_model is null ? [] : m_model.EachBelow<ModelView>(true).ToArray();
        m_skin = Node.GetBelow<Skin>(true);
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (RefCharacter is { } unit)
            ApplyDurability(unit.DurabilityCharger.Percentage);
    }

    protected override void OnDestroy()
    {
        RefCharacter?.RemoveEntity(this);
        base.OnDestroy();
    }

    /// <summary>Ends the clip of the arrival, which would hold its last frame on a unit that nobody wakes up, as on display.</summary>
    public override void OnAppearanceCompleted(bool wakeup)
    {
        m_animationController.OrNull()?.OnEndAppearance();
        base.OnAppearanceCompleted(wakeup);
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        UpdateCharacteristic();
        if (Target is null)
            VerifyTarget(m_visibility * 2);
    }

    public bool SetCharacter(Instance.Character? character)
    {
        if (character is null)
            return false;
        character.AddEntity(this);
        RefCharacter = character;
        m_reference = character.Reference;
        if (m_reference is not null)
            SetVocation(m_reference.Vocation);
        UpdateReference();
        return true;
    }

    public void SetRefCharacter(Data.Character refCharacter)
    {
        m_reference = refCharacter;
        UpdateReference();
    }

    /// <summary>Builds the unit anew from its table row.</summary>
    public void UpdateReference()
    {
        m_reference = RefCharacter?.Reference ?? m_reference;
        if (m_reference is not { } row)
            return;
        var old = m_model.OrNull();
        m_model = Data.CharacterTable.GetImplementObject(row, row.Implement);
        m_model?.Attach(Node);
        m_model?.SetLayer(Node.Layer);
        if (m_model?.Get<MechAnimation>() is { } legs)
            legs.Walks = m_walks;
        if (old is null)
            PrepareComponents();
        else
        {
            // The equipment on the old model is attached to the new one below.
            DetachItems();
            old.SetActive(false);
            old.SetParent(null);
            old.Destroy();
            FindParts();
            FindCameraAnchor();
            CollectModelParts();
        }
        UpdateEquipments();
        SetSkin(RefCharacter is { } unit ? unit.Skin : Data.CharacterSkinTable.Instance.Find(row.Implement));
        ReadCharacteristic(row);
    }

    public void SetSkin(Data.CharacterSkin? skin)
    {
        m_skin.OrNull()?.SetSkin(skin);
        PaintGear();
    }

    public void SetDecal(Data.Decal? decal)
    {
        m_decal.OrNull()?.SetDecal(decal);
        foreach (var mark in Node.EachBelow<Decal>(true))
            mark.SetDecal(decal);
    }

    /// <summary>Darkens the unit by its wear; 1 is undamaged.</summary>
    public void ApplyDurability(float durability)
    {
        foreach (var view in m_baseRendererArray)
            if (view.Alive())
                view.Tint = Color.White * durability;
        foreach (var equipment in m_attachedItems.Values)
            equipment.OrNull()?.UpdateDurability(durability);
    }

    public override bool OnDeath()
    {
        if (RefCharacter is { } unit)
            unit.IsDie = true;
        return base.OnDeath();
    }

    public override void ActiveBooster(float duration)
    {
        base.ActiveBooster(duration);
        m_attachedBoosterArray ??= Node.EachBelow<Fx.Booster>(true).ToArray();
        foreach (var booster in m_attachedBoosterArray)
            if (booster.Alive())
                booster.SetStatus(duration);
        if (!m_boosterEffect.Alive())
            return;
        if (duration == -1)
            m_boosterEffect.Play();
        else
            m_boosterEffect.Stop();
    }

    public override void ActiveDash(bool isActive)
    {
        base.ActiveDash(isActive);
        if (isActive)
            PlaySound(m_sfxBoosting);
    }

    public override void OnStartTechniqueAction(Cam.Jimmyjib? jimmyJib, bool active) => ControlTechnique(jimmyJib, active);

    public override void OnEndTechniqueAction(Cam.Jimmyjib? jimmyJib, bool active) => ControlTechnique(jimmyJib, active);

    private void ControlTechnique(Cam.Jimmyjib? jimmyJib, bool active)
    {
        SetForceInvincible(active);
        Scene.Play.Instance.OrNull()?.JimmyJibControl(jimmyJib, active);
    }

    public IReadOnlyList<Stats.Technique> Techniques => m_techBooster.OrNull()?.Techniques ?? [];

    public Stats.Technique? GetTechnique(string id) => m_techBooster.OrNull()?.GetTechnique(id);
}
