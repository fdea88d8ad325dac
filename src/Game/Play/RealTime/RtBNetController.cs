using OVMod.Entity;
using OVMod.UI;
using static RtBManager;
using Unit = OVMod.Entity.Character;

/// <summary>On the player's own unit in a live battle, sends the room what the unit does and what happens to it.</summary>
public sealed class RtBNetController : Component
{
    private const float LeastMove = 0.001f;

    private Unit? m_player;
    private Vector3 m_sendPos = PlayData.Nowhere;
    private float m_moveDeltaTime, m_attackSendTime;
    private bool m_bAttSend, m_isGuarding;

    private static RtBManager Room => RtBManager.Instance;

    private static float Now => (float)GameTime.Now;

    public void Init(Unit unit)
    {
        Unsubscribe();
        m_player = unit;
        OnEnable();
    }

    protected override void OnEnable()
    {
        if (m_player is not { } unit)
            return;
        if (!unit.IsMyNetContoroll)
        {
            Enabled = false;
            return;
        }
        Unsubscribe();
        unit.OnActivateTechnique += OnActivateTechnique;
        unit.OnCharacteristic += OnCharacteristic;
        unit.OnActiveWeapon += OnActiveWeapon;
        unit.OnNetSynHit += OnHit;
        unit.OnDeathCallback += OnDeathCharacter;
    }

    protected override void OnDisable() => Unsubscribe();

    private void Unsubscribe()
    {
        if (m_player is not { } unit)
            return;
        unit.OnActivateTechnique -= OnActivateTechnique;
        unit.OnCharacteristic -= OnCharacteristic;
        unit.OnActiveWeapon -= OnActiveWeapon;
        unit.OnNetSynHit -= OnHit;
        unit.OnDeathCallback -= OnDeathCharacter;
    }

    protected override void OnPhysics()
    {
        if (m_isGuarding && m_player is { IsInvokedCharacteristic: false })
            TellGuardLowered();
        var elapsed = Now - m_moveDeltaTime;
        if (m_player is not { } unit || unit.ActionTable is { IsMovable: false } || !unit.IsLive() || elapsed < PlayData.SendInterval)
            return;
        m_moveDeltaTime = Now;

        var place = unit.GetPosition();
        var way = Vector3.Abs(place - m_sendPos);
        if (way is { X: <= LeastMove, Y: <= LeastMove, Z: <= LeastMove })
            return;
        m_sendPos = place;
        Room.AnsInstanceRoomData_Play_Move(place.X, place.Y, place.Z, Math.Min(PlayData.LongestMove, elapsed), unit);
    }

    /// <summary>
    /// Sends the state of the fire button, for a held button five times a second. A press that starts an action is always
    /// sent, because without it the attack would hit nobody on the other screens.
    /// </summary>
    private void OnActiveWeapon(bool isActive, string? actionName)
    {
        if (isActive ? actionName is null && Now - m_attackSendTime < PlayData.SendInterval : !m_bAttSend)
            return;
        (m_attackSendTime, m_bAttSend) = (Now, isActive);
        var isDash = actionName is not null && actionName.EndsWith("DASH", StringComparison.Ordinal);
        Room.AnsInstanceRoomData_Play_Default(EPLAY_SYN.ATTACK, isDash ? m_player!.GetPosition() : PlayData.Nowhere, Vector3.Zero, m_player, pressed: isActive);
    }

    private void OnActivateTechnique(OVMod.Stats.Technique technique) =>
        Room.AnsInstanceRoomData_Play_Default(EPLAY_SYN.SKILL, m_player!.GetPosition(), Vector3.Zero, m_player, technique.Reference.Id);

    private void OnCharacteristic(Vector3 direction)
    {
        OnActiveWeapon(false, null); // sent first, because a release after this record would end the guard
        m_isGuarding = m_player!.IsCanceableCharacteristic;
        Room.AnsInstanceRoomData_Play_Default(EPLAY_SYN.CHARACTERISTIC, m_player.GetPosition(), direction, m_player);
    }

    /// <summary>
    /// Ends the guard on the other screens. There is no record for that, but any other action ends a guard, and a release of
    /// the fire button does nothing else.
    /// </summary>
    private void TellGuardLowered()
    {
        m_isGuarding = false;
        if (!m_bAttSend)
            Room.AnsInstanceRoomData_Play_Default(EPLAY_SYN.ATTACK, PlayData.Nowhere, Vector3.Zero, m_player, pressed: false);
    }

    private void OnHit(Actor actor, Actor assailant, int damage, Vector3 position, bool isCritical, bool isDodge, OVMod.Data.Buff? buff)
    {
        if (actor != m_player)
            return;
        Room.AnsInstanceRoomData_Play_Life(m_player, position, -damage, isCritical, isDodge, isDodge ? "" : buff?.Id ?? "");
        if (!actor.IsLive())
            Room.ReqInstanceRoomUserScore(assailant as Unit);
    }

    private void OnDeathCharacter(Actor actor)
    {
        if (actor != m_player)
            return;
        Room.AnsInstanceRoomData_Play_Default(EPLAY_SYN.DIE, actor.GetPosition(), Vector3.Zero, m_player);
        DialogManager.NotiViweTime("RTB_REVIVAL_MSG", PlayData.RevivalSeconds);
        // The scene runs the routine, because the unit and this component are destroyed before the wait is over.
        Room.PlayScene?.Run(Revive(PlayData.Index(m_player.RefCharacter?.OwnerIdx), actor.GetPosition(), Angles.ToEuler(actor.GetRotation())));
        Bus.Send(Message.RTB_LOCAL_DIE);
    }

    private static IEnumerator<Wait> Revive(ulong userIdx, Vector3 place, Vector3 angles)
    {
        yield return Wait.Seconds(PlayData.RevivalSeconds);
        if (Room.PlayScene is not { IsPlaying: true } scene)
            yield break;
        Bus.Send(Message.RTB_LOCAL_REVIVAL);
        Room.AnsInstanceRoomData_Play_Default(EPLAY_SYN.REVIVAL, place, angles, null);
        scene.Participant?.RevivalCharacters(userIdx);
    }
}
