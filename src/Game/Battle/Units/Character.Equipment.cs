/*
 * Keeps a unit's weapon and backpack in step with the clips and actions that depend on them.
 * UpdateEquipments drives the whole: it detaches the old items, attaches the new ones, and only
 * then paints, chooses the animation controller and fills the action table. The order matters,
 * because attaching sets the weapon type that selects the controller and collects the actions that
 * go into the table. Invaders wear no items here; their actions and controller are taken from the
 * nodes below the unit.
 */
using OVMod.Engine.Models;
using OVMod.Engine.Rendering;
using OVMod.Engine.Templates;
using OVMod.Entity.Ani;
using OVMod.Entity.Equip;

namespace OVMod.Entity;

// Weapon and backpack, with their clips and actions.
public partial class Character
{
    public sealed class AniCtrlInfo
    {
        /// <summary>A weapon type, for example "M_TWO".</summary>
        public string m_name = "";
        public NodeTemplate? m_prefab;
    }

    private const string Unarmed = "M_UNARMED";

    /// <summary>The weapon model for a unit without a weapon.</summary>
    public NodeTemplate? m_defWeaponPrefab;

    /// <summary>
    /// Searched in order by GetAnimationControllerPrefab, so the first entry with a matching name
    /// wins.
    /// </summary>
    public AniCtrlInfo[] m_aniControllerForWeapons = [];

    /// <summary>
    /// Keyed by the item's RefId. The default weapon has no item instance and is therefore not in
    /// here, which DetachItems has to allow for.
    /// </summary>
    private readonly Dictionary<string, Equipment> m_attachedItems = [];
    private readonly List<Action> m_attachedActionList = [];
    /// <summary>
    /// Keyed by weapon type; InitAnimationController destroys these controllers and creates the
    /// needed one anew.
    /// </summary>
    private readonly Dictionary<string, EntityAnimation> m_aniCtrlDict = [];
    /// <summary>
    /// The first is the type of the weapon held, the second the key of the controller to activate.
    /// An empty key tells UpdateAnimationController to leave the current controller as it is.
    /// </summary>
    private string m_weaponType = Unarmed, m_aniControllerType = "";
    private Weapon? m_mainWeapon;

    public Weapon? Weapon => m_mainWeapon.OrNull();

    public string WeaponType
    {
        get => m_weaponType;
        // Setting a type also forgets the weapon object, so Weapon is null until TakeWeapon stores
        // another.
        set => (m_weaponType, m_mainWeapon) = (value, null);
    }

    public void UpdateEquipments()
    {
        // Must come before attaching: AttachItem returns an item still listed under the same RefId
        // instead of creating it.
        DetachItems();
        // The fallback type, which stays in force when neither an owned nor a default weapon is
        // found.
        m_weaponType = Unarmed;
        if (RefCharacter is { } unit)
        {
            StatController = unit.StatController;
            if (m_reference is { IsInvader: false })
            {
                TakeWeapon(AttachItem(unit.GetEquippedItem("WEAPON")));
                AttachItem(unit.GetEquippedItem("BACKPACK"));
            }
        }
        // An invader has an empty weapon type, and its actions come from its own nodes instead of
        // from attached equipment.
        if (m_reference is { IsInvader: true })
        {
            m_weaponType = "";
            Node.GetAllBelow(m_attachedActionList, true);
        }
        else if (m_mainWeapon is null && m_defWeaponPrefab is not null)
            TakeWeapon(AttachItemImplement(m_defWeaponPrefab.Instantiate()));
        PaintGear();
        // The weapon type must be final here, since it picks the controller that the next call
        // activates.
        InitAnimationController();
        UpdateAnimationController();
        UpdateAdditionalActionTable();
        CollectInstancers();
        // Dropped so that ActiveBooster searches the nodes again and finds the boosters of the new
        // equipment.
        m_attachedBoosterArray = null;
        if (RefCharacter?.Decal is { } decal)
            SetDecal(decal);
    }

    private void TakeWeapon(Equipment? equipment)
    {
        if (equipment is Weapon weapon)
            (m_mainWeapon, m_weaponType) = (weapon, weapon.WeaponType);
    }

    public Equipment? AttachItem(Instance.Item? itemInstance)
    {
        if (itemInstance is null)
            return null;
        // An item already worn is returned as it is; adding its RefId a second time would throw.
        if (m_attachedItems.TryGetValue(itemInstance.RefId, out var worn))
            return worn;
        if (Data.ItemTable.Instance.Find(itemInstance.RefId) is not { } row
            || AttachItemImplement(Data.ItemTable.GetImplementObject(row)) is not { } equipment)
            return null;
        equipment.SetInstance(itemInstance);
        m_attachedItems.Add(itemInstance.RefId, equipment);
        equipment.Node.GetBelow<Decal>()?.SetDecal(RefCharacter?.Decal);
        return equipment;
    }

    public Equipment? AttachItemImplement(Node? itemObject)
    {
        if (itemObject?.Get<Equipment>() is not { } equipment)
            return null;
        // When no mount takes the item, it hangs on the unit's node at its present world place.
        // The error is logged, but the equipment still counts as attached and its actions are
        // collected.
        if (!MountHelper.Attach(MountHelper, equipment))
        {
            Logger.Error("CAN NOT ATTACH ITEM - " + itemObject.Name);
            itemObject.SetParent(Node, keepWorld: true);
        }
        // The body model has a pack of its own, which would show together with this one;
        // DetachItems brings it back.
        if (equipment is Backpack)
            LeaveOutPack(true);
        CollectActionFromEquipment(equipment);
        return equipment;
    }

    public void CollectActionFromEquipment(Equipment equipment) => equipment.Node.GetAllBelow(m_attachedActionList, true);

    /// <summary>Paints weapon and backpack in the unit's colours.</summary>
    private void PaintGear()
    {
        if (m_model.OrNull()?.Get<ModelView>() is not { } view || m_reference is not { } row)
            return;
        // Gear follows the tones set on the body, or else the tone set named after the row's
        // Implement.
        var tones = view.Tones ?? Assets.Load<ToneSet>(new AssetName("", row.Implement));
        foreach (var equipment in m_attachedItems.Values)
            foreach (var part in equipment.m_baseRendererArray)
                part.Tones = tones;
    }

    /// <summary>Hides the backpack of the body's model while the unit wears another one.</summary>
    private void LeaveOutPack(bool on)
    {
        if (m_model.OrNull()?.Get<ModelView>() is { } view)
            view.Without = on ? "pack" : "";
    }

    public void DetachItems()
    {
        LeaveOutPack(false);
        m_techBooster.OrNull()?.Cleanup();
        ActionTable?.StopAction();
        foreach (var equipment in m_attachedItems.Values)
            equipment.OrNull()?.Detach();
        // Catches the default weapon, which the loop above does not reach. The ContainsValue test
        // keeps an owned weapon from being detached twice.
        if (m_mainWeapon.Alive() && !m_attachedItems.ContainsValue(m_mainWeapon))
            m_mainWeapon.Detach();
        m_attachedActionList.Clear();
        m_attachedItems.Clear();
        m_mainWeapon = null;
    }

    public override void ShowWeapon(bool show) => Weapon?.Show(show);

    public void InitAnimationController()
    {
        foreach (var controller in m_aniCtrlDict.Values)
        {
            if (!controller.Alive())
                continue;
            controller.RemoveAnimations();
            controller.Enabled = false;
            // Once it has no parent, the old controller is out of reach of searches below the
            // unit.
            controller.Node.SetParent(null);
            controller.Node.Destroy();
        }
        m_aniCtrlDict.Clear();
        if (m_reference is { IsInvader: true })
        {
            m_weaponType = "";
            // This controller is not entered in m_aniCtrlDict, and the empty type set next keeps
            // UpdateAnimationController from looking for it there.
            Node.GetBelow<EntityAnimation>(true)?.Initialize(this);
            SetAnimationController("");
        }
        else
        {
            AddAnimationController(m_weaponType);
            SetAnimationController(m_weaponType);
        }
    }

    public void AddAnimationController(string type)
    {
        // Without a template for the type, or without an EntityAnimation on it, no entry is made
        // and GetAnimationController returns null for that type.
        if (GetAnimationControllerPrefab(type)?.Instantiate() is not { } node || node.Get<EntityAnimation>() is not { } controller)
            return;
        controller.Initialize(this);
        m_aniCtrlDict[type] = controller;
    }

    /// <summary>
    /// Only records the key and initializes the motor; UpdateAnimationController makes the actual
    /// switch.
    /// </summary>
    public void SetAnimationController(string type)
    {
        m_aniControllerType = type;
        MovementMotor?.Initialize();
    }

    public EntityAnimation? GetAnimationController(string type) => m_aniCtrlDict.GetValueOrDefault(type).OrNull();

    public NodeTemplate? GetAnimationControllerPrefab(string type)
    {
        foreach (var info in m_aniControllerForWeapons)
            if (info.m_name == type)
                return info.m_prefab;
        return null;
    }

    public virtual void UpdateAnimationController()
    {
        if (m_aniControllerType.Length > 0)
        {
            var previous = m_animationController.OrNull();
            previous?.Inactivate();
            if (GetAnimationController(m_aniControllerType) is { } controller)
            {
                // The outgoing controller is already inactive but is handed over, and is null on
                // the first switch.
                controller.Activate(previous);
                m_animationController = controller;
            }
        }
        ActiveBooster(false);
    }

    public virtual void UpdateAdditionalActionTable()
    {
        // Techniques go into the booster before the booster itself is added to the table below.
        if (m_techBooster.Alive() && RefCharacter is { } unit)
            foreach (var technique in unit.GetActiveTechList())
                m_techBooster.AddTech(technique);
        if (Controller is not { } controller)
            return;
        // Clearing first keeps actions of earlier equipment out. The argument is also true for a
        // default weapon.
        controller.ClearActionTable(m_mainWeapon is not null);
        foreach (var action in m_attachedActionList)
            controller.AddAction(action);
        if (m_techBooster.Alive())
            controller.AddAction(m_techBooster);
        // Runs last, when equipment actions and booster have all been added.
        controller.UpdateActionTable();
    }
}
