/*
 * Assembles a display unit directly from models instead of a template. ShowWithoutTemplate makes a
 * node with the body model, hangs the weapon models on its hand joints, and adds an animation with
 * idle, dispatch and touch clips that suit the weapon type. The weapon type thus decides both the
 * models and the clips.
 */
using OVMod.Engine.Models;
using OVMod.Engine.Motion;
using OVMod.Engine.Rendering;

namespace OVMod.Entity;

// Units that only stand and move for the eye: in the hangar, on the deck, on the catapult.
public partial class Character
{
    private const string ClipIdle = "idle", ClipDispatch = "dispatch", ClipTouch = "touch";

    /// <summary>
    /// AddClip takes the weapon type from here and returns null while this is unset.
    /// </summary>
    private MechAnimation? m_showAnimation;

    /// <summary>A unit with its weapon, breathing. It stands at the place within the parent.</summary>
    private static Character? ShowWithoutTemplate(Instance.Character? character, Vector3 position, Quaternion rotation, Node? parent)
    {
        // Body models are looked up by the lower-case vocation, so "DEFENDER" finds "defender".
        if (character?.Reference is not { } row || ModelAssets.Find(row.Vocation.ToLowerInvariant()) is not { } model)
            return null;
        var node = new Node(row.Implement, parent) { Position = position, Rotation = rotation };
        node.Add(new ModelView { Model = model });
        var type = character.GetEquippedItem("WEAPON")?.Reference?.Type ?? "M_UNARMED";
        var (right, left) = WeaponModels(type, row.Vocation);
        AddWeapon(node, right, "weaponR");
        AddWeapon(node, left, "weaponL");
        // RefCharacter is set directly, not through SetCharacter, so this step neither registers
        // the unit nor runs UpdateReference.
        var unit = new Character { RefCharacter = character, m_showAnimation = new MechAnimation { Weapon = type, Walks = false } };
        node.Add(unit.m_showAnimation);
        foreach (var name in (string[])[ClipIdle, ClipDispatch, ClipTouch])
            unit.AddClip(name);
        node.Add(unit);
        return unit;
    }

    /// <summary>
    /// Clip names join weapon type and action: "M_TWO" with "idle" loads "M_TWO.idle". A missing
    /// clip is skipped.
    /// </summary>
    private ClipState? AddClip(string name) =>
        m_showAnimation is { } animation && Assets.Load<Clip>(new AssetName("", $"{animation.Weapon}.{name}")) is { } clip ? animation.AddClip(clip) : null;

    /// <summary>
    /// A null name, as for the free hand of a two-handed weapon, adds nothing.
    /// </summary>
    private static void AddWeapon(Node unit, string? name, string joint)
    {
        if (name is not null && ModelAssets.Find(name) is { } model)
            new Node(name, unit).Add(new ModelView { Model = model, Joint = joint });
    }

    /// <summary>
    /// "R_ONE" depends on the vocation: a defender gets gatling and shield, others a cannon.
    /// "M_UNARMED" falls to the last case and leaves both hands empty.
    /// </summary>
    private static (string? Right, string? Left) WeaponModels(string type, string vocation) => type switch
    {
        "M_DUAL" => ("light-blade", "light-blade"),
        "M_TWO" => ("heavy-blade", null),
        "M_ONESET" => ("broad-blade", "shield"),
        "R_DUAL" => ("pistol", "pistol"),
        "R_TWO" => ("rifle", null),
        "R_ONE" when vocation == "DEFENDER" => ("gatling", "shield"),
        "R_ONE" => ("cannon", null),
        _ => (null, null),
    };
}
