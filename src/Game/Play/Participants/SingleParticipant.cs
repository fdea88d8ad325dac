/*
 * Keeps one unit on the field, looked up by id in the player's inventory, and swaps it on request.
 * Deploy creates the entity for the start, a revival and a swap alike, each passing its own
 * position. A swap begins in ChangeCharacter, which removes the old unit, and finishes over
 * several frames in BringIn. SetCharacter has to come before PrepareParticipant, which reads the
 * id.
 */
using OVMod.Instance;

namespace OVMod.Participant;

/// <summary>A side with one invincible unit, which can be exchanged for any other unit that the player owns.</summary>
public class SingleParticipant : UnitParticipant
{
    /// <summary>
    /// Static, so the choice can be made before this side exists and stays until replaced.
    /// </summary>
    private static string s_character = "";

    public Node? m_spawnPosition;

    private Instance.Character? m_curCharacter;
    private Entity.Character? m_curCharEntity;
    private bool m_isChanging;

    /// <summary>Sets the unit for the next such battle.</summary>
    public static void SetCharacter(string id) => s_character = id;

    public override uint PrepareParticipant(Player player)
    {
        m_curCharacter = player.CharacterInventory.Find(s_character);
        return m_curCharacter is null ? 0u : 1u;
    }

    public override bool CheckAvailableMember() => true;

    public override Instance.Character? GetCharacter(int index) => m_curCharacter;

    public override bool DeployCharacters()
    {
        if (m_spawnPosition is not { } spot)
        {
            Logger.Error("Invalid character spawn position");
            return false;
        }
        Deploy(spot.WorldPosition, spot.WorldRotation);
        return true;
    }

    public override bool RevivalCharacters()
    {
        Deploy(m_deathPostion, m_deathQuaternion);
        return true;
    }

    public bool ChangeCharacter(string id)
    {
        if (m_isChanging || m_curCharacter?.Id == id)
            return false;
        // Blocks a second swap until BringIn has finished.
        m_isChanging = true;
        Bus.Send(Message.OV_MESSAGE_SLEEP_ALL_ACTORS);
        // These are filled from the old unit before it tags out, so that the new one appears in
        // its place and heads for the same goal.
        var (place, turn, destination) = (Vector3.Zero, Quaternion.Identity, (Vector3?)null);
        if (m_curCharEntity.Alive())
        {
            m_playScene.OrNull()?.RemoveFromCameraTargetList(m_curCharEntity);
            RemoveCharacter(m_curCharEntity);
            (place, turn) = (m_curCharEntity.GetPosition(), m_curCharEntity.GetRotation());
            destination = m_curCharEntity.IsSetDestination ? m_curCharEntity.Destination : null;
            m_curCharEntity.TagOut(false);
        }
        // Must precede the next line, which replaces the reference to the outgoing unit.
        m_curCharacter?.ClearStatusInField();
        m_curCharacter = Player?.CharacterInventory.Find(id);
        Run(BringIn(place, turn, destination));
        return true;
    }

    private IEnumerator<Wait> BringIn(Vector3 place, Quaternion turn, Vector3? destination)
    {
        ReleaseTargetIndicator();
        yield return Wait.Seconds(0.1f);
        // If no entity is created, the fade, the messages and the release of the flag still
        // follow.
        if (Deploy(place, turn) is { } unit)
        {
            if (destination is { } goal)
                unit.Destination = goal;
            unit.TagIn(false);
        }
        OVFadeController.FadeIn(0.5f);
        yield return Wait.Seconds(0.5f);
        // About 0.6 s (0.1 + 0.5) have passed by now; the wake-up message follows one frame later.
        Bus.Send(Message.OV_MESSAGE_UPDATE_CHARACTER_INSTANCE);
        yield return Wait.Frame;
        Bus.Send(Message.OV_MESSAGE_WAKE_UP_ALL_ACTORS);
        m_isChanging = false;
    }

    private Entity.Character? Deploy(Vector3 position, Quaternion rotation)
    {
        m_curCharEntity = m_curCharacter is { } owned ? InstantiateCharacter(owned, position, rotation) : null;
        if (m_curCharEntity is not { } unit)
            return null;
        m_playScene.OrNull()?.AddToCameraTargetList(unit);
        Follow(unit, marksTarget: true);
        unit.IsSimulating = true;
        return unit;
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        // Updates the owned unit rather than its entity, so it also runs during a swap before the
        // new entity exists.
        m_curCharacter?.Update(GameTime.Delta);
    }

    /// <summary>Restores the unit's state; the scene restores only members of a team.</summary>
    protected override void OnDestroy()
    {
        m_curCharacter?.ClearStatusInField();
        base.OnDestroy();
    }
}
