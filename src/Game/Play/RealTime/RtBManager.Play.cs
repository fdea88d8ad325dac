/*
 * Carries unit actions between the members' clients as typed records. The AnsInstanceRoomData
 * methods pack an action with the unit's current target and pass it to the link through Send.
 * RecvInstanceRoomData_Play takes another member's record and hands it to Move, to Act or straight
 * to the unit. The type decides the record's layout: MOVE and HIT have their own, the rest share
 * one. Except for REVIVAL, a record takes effect only while the member has a living CharEntity,
 * which SetCharacter supplies.
 */
using OVMod.Data;
using OVMod.Network;
using Unit = OVMod.Entity.Character;

// Sends what the player's own unit does, and lets the copies of the other units do what their owners send.
public sealed partial class RtBManager
{
    public enum EPLAY_SYN : ushort
    {
        MOVE = 0,
        ATTACK = 1,
        SKILL = 2,
        CHARACTERISTIC = 3,
        HIT = 4,
        DIE = 5,
        REVIVAL = 6,
    }

    /// <summary>A copy that is more than this many metres behind its true position moves faster, by so much for each further metre.</summary>
    private const float UsualLag = 2.4f, CatchUp = 3;

    /// <summary>
    /// The caller passes in sendTime the seconds since its last send check, capped at
    /// PlayData.LongestMove, not a clock time; Move uses it to scale the speed.
    /// </summary>
    public void AnsInstanceRoomData_Play_Move(float x, float y, float z, float sendTime, Unit? unit) =>
        Send(EPLAY_SYN.MOVE, PlayData.Move(new Vector3(x, y, z), sendTime, TargetOf(unit)));

    public void AnsInstanceRoomData_Play_Default(EPLAY_SYN type, Vector3 position, Vector3 direction, Unit? unit, string refId = "", bool pressed = false) =>
        Send(type, PlayData.Deed(position, direction, TargetOf(unit), refId, pressed));

    /// <summary>
    /// The controller negates the damage, so a hit for 30 arrives here as -30.
    /// </summary>
    public void AnsInstanceRoomData_Play_Life(Unit? unit, Vector3 position, int damage, bool isCritical, bool isDodge, string buffId) =>
        Send(EPLAY_SYN.HIT, PlayData.Hit(unit?.Life ?? 0, damage, isCritical, isDodge, position, buffId));

    private static void Send<T>(EPLAY_SYN type, T record)
        where T : struct => Link.Syn_InstanceRoomData(PlayData.Pack(type, record));

    /// <summary>
    /// Gives (0, 0) without a target unit that has an owner; Aim then keeps the copy's old target.
    /// </summary>
    private static (ulong, ulong) TargetOf(Unit? unit) =>
        unit?.Target is Unit { RefCharacter: { OwnerIdx.Length: > 0 } target } ? (PlayData.Index(target.OwnerIdx), PlayData.Index(target.Id)) : default;

    public void RecvInstanceRoomData_Play(ulong UserIdx, ushort Type, CPacketReader Reader)
    {
        if (GetMemberInfo(UserIdx) is not { IsLocal: false, HasLeft: false } member)
            return;
        // The cast accepts any number; one above REVIVAL, such as 9, matches no branch below and
        // is dropped.
        var type = (EPLAY_SYN)Type;
        if (type == EPLAY_SYN.REVIVAL)
        {
            // The dead unit may be gone already, so this comes before the check for a living one.
            if (PlayData.Read(Reader, type, out _))
                PlayScene?.Participant?.RevivalCharacters(UserIdx);
        }
        else if (member.CharEntity is not { } unit || !unit.IsLive())
            return;
        else if (type == EPLAY_SYN.MOVE && PlayData.Read(Reader, out INSTANCE_MOVE_DATA move))
            Move(unit, move);
        else if (type == EPLAY_SYN.HIT && PlayData.Read(Reader, out INSTANCE_LIFE_DATA hit))
            unit.OnNetHit(hit.Life, hit.Damage, hit.Place(), hit.Critical != 0, hit.Dodge != 0, hit.BuffRefID.Length > 0 ? BuffTable.Instance.Find(hit.BuffRefID) : null);
        else if (type is not (EPLAY_SYN.MOVE or EPLAY_SYN.HIT or > EPLAY_SYN.DIE) && PlayData.Read(Reader, type, out var deed))
            Act(unit, type, deed);
    }

    private void Aim(Unit unit, ulong userIdx, ulong charIdx)
    {
        if (userIdx != 0 && charIdx != 0 && GetMemberInfo(userIdx)?.CharEntity is { } target && target != unit.Target && target != unit && target.IsLive())
            unit.Target = target;
    }

    private void Move(Unit unit, in INSTANCE_MOVE_DATA move)
    {
        Aim(unit, move.TargetUserIdx, move.TargetCharIdx);
        var behind = Vector3.Distance(unit.GetPosition(), move.Place()) - UsualLag;
        // Within UsualLag the second term is 0. At 4.4 m behind it is (4.4 - 2.4) * 3 = 6, added
        // to MovementSpeed times the sent interval.
        if (unit.MovementMotor is { } motor)
            motor.MoveSpeedOffset = unit.MovementSpeed * move.MoveDeltaTime + Math.Max(0, behind) * CatchUp;
        unit.MoveToPosition(move.Place());
    }

    private void Act(Unit unit, EPLAY_SYN type, in INSTANCE_PLAY_DATA deed)
    {
        // Handled before the IsWakeUp check, so a unit that is not yet awake still dies where its
        // owner's did.
        if (type == EPLAY_SYN.DIE)
        {
            unit.SetPosition(deed.Place());
            unit.OnDeath();
            return;
        }
        if (!unit.IsWakeUp)
            return;
        Aim(unit, deed.TargetUserIdx, deed.TargetCharIdx);
        unit.CancelCharacteristic(); // every other action ends a guard
        switch (type)
        {
            case EPLAY_SYN.ATTACK:
                // The controller sends a real place only for dash attacks, otherwise
                // PlayData.Nowhere.
                if (deed.HasPlace())
                    unit.SetPosition(deed.Place());
                unit.ActiveWeapon(deed.Pressed != 0);
                break;
            case EPLAY_SYN.SKILL:
                unit.ActivateTechnique(unit.GetTechnique(deed.tecRefID), true);
                break;
            case EPLAY_SYN.CHARACTERISTIC:
                unit.MoveToPosition(deed.Place());
                unit.RepeatCharacteristic(deed.Direction());
                break;
        }
    }
}
