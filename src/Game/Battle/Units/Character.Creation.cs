/*
 * Builds a unit in two steps: a template is instantiated and placed under its parent, then the
 * Character component on it is filled from an owned unit or a table row. The public factories pick
 * a template and end in one of the two general overloads, which share Create. Filling goes through
 * SetCharacter or SetRefCharacter, and both run UpdateReference to add model, equipment and skin.
 * Null comes back when the data, the template or the component is missing.
 */
using KW.Entity.Ani;
using OVMod.Engine.Motion;
using OVMod.Engine.Templates;

namespace OVMod.Entity;

// Factory methods.
public partial class Character
{
    public static Character? InstantiateCharacter(Instance.Character? character, NodeTemplate? prefab, Vector3 position, Quaternion rotation, Node? parent)
    {
        // The data is tested before Create runs, so a call without a unit puts no node into the
        // parent.
        if (character is null || Create(prefab, position, rotation, parent) is not { } unit)
            return null;
        // Besides building the model, this enters the unit in the owned character's entities,
        // which OnDestroy undoes.
        unit.SetCharacter(character);
        return unit;
    }

    public static Character? InstantiateCharacter(Data.Character? row, NodeTemplate? prefab, Vector3 position, Quaternion rotation, Node? parent)
    {
        if (row is null || Create(prefab, position, rotation, parent) is not { } unit)
            return null;
        // RefCharacter stays null on this path, so UpdateEquipments finds no owned weapon or
        // backpack; a row that is not an invader gets m_defWeaponPrefab, if one is set.
        unit.SetRefCharacter(row);
        return unit;
    }

    /// <summary>Creates a unit that fights for the player.</summary>
    public static Character? InstantiateCharacter(Instance.Character? character, Vector3 position, Quaternion rotation, Node? parent) =>
        InstantiateCharacter(character, AssetManager.Instance?.CharPrefab, position, rotation, parent);

    /// <summary>Creates a unit for display, which does not fight.</summary>
    public static Character? InstantiateCharacterForShow(Instance.Character? character, Vector3 position, Quaternion rotation, Node? parent) =>
        InstantiateCharacter(character, AssetManager.Instance?.CharPrefabForShow, position, rotation, parent);

    public static Character? InstantiateCharacterForOpponent(Instance.Character? character, Vector3 position, Quaternion rotation, Node? parent) =>
        InstantiateCharacter(character, AssetManager.Instance?.CharPrefabForOpponent, position, rotation, parent);

    public static Character? InstantiateCharacterForRtBOpponent(Instance.Character? character, Vector3 position, Quaternion rotation, Node? parent) =>
        InstantiateCharacter(character, AssetManager.Instance?.CharPrefabForRtBOpponent, position, rotation, parent);

    public static Character? InstantiateCharacter(Data.Character? row, Vector3 position, Quaternion rotation, Node? parent) =>
        InstantiateCharacter(row, AssetManager.Instance?.CharPrefabForShow, position, rotation, parent);

    /// <summary>Creates a unit from a template. If there is a parent, position and rotation are relative to it.</summary>
    private static Character? Create(NodeTemplate? prefab, Vector3 position, Quaternion rotation, Node? parent)
    {
        if (prefab?.Instantiate(parent) is not { } node)
            return null;
        (node.Position, node.Rotation) = (position, rotation);
        node.Jump();
        if (node.Get<Character>() is { } unit)
            return unit;
        Logger.Error("CAN NOT FIND [CharInstance] COMPONENT FROM OBJECT - OBJECT: " + node.Name);
        return null;
    }

    /// <summary>Plays a clip and stays at its last frame.</summary>
    public void PlayAndHold(string clip) => m_animationController.OrNull()?.Play(clip, true, WrapMode.Hold);

    /// <summary>
    /// The cast makes this do nothing when the current controller is absent or of another type.
    /// </summary>
    public void Dispatch() => (m_animationController.OrNull() as KWMechAnimation)?.Dispatch();

    public void TouchReaction() => (m_animationController.OrNull() as KWMechAnimation)?.TouchReaction();
}
