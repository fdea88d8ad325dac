using OVMod.Engine.Rendering;
using OVMod.Entity;
using OVMod.Entity.Addon;
using OVMod.Instance;
using OVMod.Network;
using OVMod.UI;

namespace OVMod.Participant;

/// <summary>Creates and revives the units of all members of a live battle, on both teams.</summary>
public sealed class RtBParticipant : UnitParticipant
{
    private sealed record CharacterInfo(ulong UserIdx, string UnitIdx, Player Player, int Pos, int Team)
    {
        public Instance.Character? CharInstance { get; set; }

        public Entity.Character? CharEntity
        {
            get => field.OrNull();
            set;
        }

        public bool IsLocal => UserIdx == NetworkUserInfo.Instance.UserIdx;
    }

    /// <summary>Seconds that the camera stays on the player's dead unit.</summary>
    private const float WreckSeconds = 1.2f;

    private static readonly Color s_friendColor = new(0.36f, 0.88f, 0.54f);

    /// <summary>The members' units. Filled by the room before the scene loads.</summary>
    private static readonly List<CharacterInfo> s_charList = [];

    /// <summary>The start positions: the first half for team 0, the second half for team 1.</summary>
    public Node[] m_spawnPosition = [];

    /// <summary>Where the player's unit stands for the result.</summary>
    public Node? m_resultPosition;

    private Instance.Character? m_curCharacter;
    private Entity.Character? m_curCharEntity;

    public static void ClearCharacter() => s_charList.Clear();

    public static void AddCharacter(ulong userIdx, string unitIdx, Player player, int pos, int team)
    {
        if (unitIdx.Length == 0)
            Logger.Warning("AddCharacter - UserIdx " + userIdx);
        s_charList.Add(new CharacterInfo(userIdx, unitIdx, player, pos, team));
    }

    /// <summary>Returns 0: the room provides the units.</summary>
    public override uint PrepareParticipant(Player player) => 0;

    public override bool CheckAvailableMember() => true;

    public override Instance.Character? GetCharacter(int index) => m_curCharacter;

    public override Entity.Character? GetActivatedCharacterEntity() => m_curCharEntity.OrNull();

    public override bool DeployCharacters()
    {
        if (m_spawnPosition.Length == 0)
        {
            Logger.Error("Invalid character spawn position");
            return false;
        }
        foreach (var info in s_charList)
            if (RtBManager.Instance.GetMemberInfo(info.UserIdx) is not { HasLeft: true })
                Deploy(info);
        return true;
    }

    /// <summary>Always false: each unit is revived when its owner's client sends that.</summary>
    public override bool RevivalCharacters() => false;

    /// <summary>Creates a member's unit anew at its start position. Returns false when there is no such member.</summary>
    public bool RevivalCharacters(ulong userIdx)
    {
        if (s_charList.Find(info => info.UserIdx == userIdx) is not { } info)
            return false;
        Remove(info);
        if (info.CharInstance is { } owned)
        {
            // The dead unit's buffs would stay without their effects.
            owned.IsDie = false;
            owned.StatController.RemoveAllBuffAndDebuff();
            owned.Active();
            owned.StatController.LifeRefill();
        }
        if (Deploy(info) is { } unit)
        {
            // For units of other players this is only shown, because their owners' clients decide which hits count.
            unit.SetInvincible(true, PlayData.InvincibleSeconds);
            unit.Appearance(true, 0);
            unit.WakeUp();
        }
        if (info.IsLocal)
            Bus.Send(Message.OV_MESSAGE_UPDATE_CHARACTER_INSTANCE);
        return true;
    }

    /// <summary>Removes the unit of a member who has left.</summary>
    public void Withdraw(ulong userIdx)
    {
        if (s_charList.Find(info => info.UserIdx == userIdx) is { IsLocal: false, CharEntity: { } unit } && unit.IsLive())
            unit.OnDeath();
    }

    /// <summary>Does nothing: the victory or defeat action itself brings the player's unit back.</summary>
    public override void StandForResult() { }

    public override void PlayVictoryAction(Camera? mainCamera) => ClearField()?.PlayVictoryAction(mainCamera, true);

    public override void PlayDefeatAction(Camera? mainCamera) => ClearField()?.PlayDefeatAction(mainCamera, true);

    /// <summary>Removes all units except the player's, which is created anew if it has just died. Returns it.</summary>
    private Entity.Character? ClearField()
    {
        foreach (var info in s_charList)
            if (!info.IsLocal)
                Remove(info);
        if (GetActivatedCharacterEntity()?.IsLive() != true)
            RevivalCharacters(NetworkUserInfo.Instance.UserIdx);
        ReleaseTargetIndicator();
        if (GetActivatedCharacterEntity() is not { } unit)
            return null;
        unit.SetInvincible(false);
        unit.Sleep();
        if (m_resultPosition is not null)
            Place(unit, m_resultPosition);
        return unit;
    }

    private Entity.Character? Deploy(CharacterInfo info)
    {
        var place = info.Pos + (info.Team == 0 ? 0 : m_spawnPosition.Length / 2);
        if (info.Player.CharacterInventory.Find(info.UnitIdx) is not { } owned || (uint)place >= (uint)m_spawnPosition.Length)
        {
            Logger.Warning("DeployActivatedCharacter - UserIdx " + info.UserIdx);
            return null;
        }
        var spot = m_spawnPosition[place];
        info.CharInstance = owned;
        info.CharEntity = info.IsLocal
            ? Entity.Character.InstantiateCharacter(owned, spot.WorldPosition, spot.WorldRotation, null)
            : Entity.Character.InstantiateCharacterForRtBOpponent(owned, spot.WorldPosition, spot.WorldRotation, null);
        if (info.CharEntity is not { } unit)
        {
            Logger.Error("characterEntity == null");
            return null;
        }
        (unit.IsNetContoroll, unit.IsMyNetContoroll) = (true, info.IsLocal);
        owned.StatController.UpdateRegenerator(); // else its recovery would begin only with a buff or the second life
        unit.SetControlType(m_controlType);
        Place(unit, spot);
        m_charEntities.Add(unit);
        Colour(unit, info);
        RtBManager.Instance.SetCharacter(info.UserIdx, unit, owned);
        if (info.IsLocal)
            TakeControl(unit, owned);
        else
        {
            var bar = unit.Node.GetOrAdd<StatusBarActivator>();
            (bar.m_activeAtStart, bar.Title) = (m_usingFloatingStatusBar, info.Player.Name);
        }
        return unit;
    }

    private void Colour(Entity.Character unit, CharacterInfo info)
    {
        var isFriend = info.Team == RtBManager.Instance.MyTeam;
        var (own, other) = isFriend ? (m_layer, m_opponentLayer) : (m_opponentLayer, m_layer);
        unit.Node.SetLayer(Layers.Index(own));
        (unit.m_amicableLayerMask, unit.m_hostileLayerMask) = (Layers.Mask(own), Layers.Mask(other));
        if (!isFriend || info.IsLocal)
            return;
        unit.m_radarIndicatorColor = s_friendColor;
        if (unit.Node.Child("Ring")?.Get<EffectView>() is { } ring)
            ring.Kind = EffectKind.Ally;
    }

    private void TakeControl(Entity.Character unit, Instance.Character owned)
    {
        (m_curCharacter, m_curCharEntity) = (owned, unit);
        owned.PrepareToAction();
        unit.Node.GetOrAdd<RtBNetController>().Init(unit);
        unit.OnDeathCallback += OnDeathCharacter;
        m_playScene.OrNull()?.m_cameraAnchor.OrNull()?.Clear();
        m_playScene.OrNull()?.AddToCameraTargetList(unit);
        Follow(unit, marksTarget: true);
    }

    private void Remove(CharacterInfo info)
    {
        m_charEntities.RemoveAll(static unit => !unit.Alive());
        if (info.CharEntity is not { } unit)
            return;
        if (info.IsLocal)
            m_playScene.OrNull()?.RemoveFromCameraTargetList(unit);
        RemoveCharacter(unit);
        info.CharInstance?.RemoveEntity(unit);
        unit.Node.SetActive(false);
        unit.Node.Destroy();
        info.CharEntity = null;
    }

    protected override void OnDeathCharacter(Actor actor)
    {
        ReleaseTargetIndicator();
        m_deathCallback?.Invoke();
        Delay(WreckSeconds, WatchOthers);
    }

    /// <summary>Makes the camera follow the other units while the player's is dead.</summary>
    private void WatchOthers()
    {
        if (GetActivatedCharacterEntity()?.IsLive() == true)
            return;
        foreach (var info in s_charList)
            if (info.CharEntity is { } unit && unit.IsLive())
                m_playScene.OrNull()?.AddToCameraTargetList(unit);
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        // Dead units must not regenerate.
        foreach (var info in s_charList)
            if (info.CharEntity?.IsLive() == true)
                info.CharInstance!.Update(GameTime.Delta);
    }

    /// <summary>Clears the battle state of the player's unit. In other modes the team does this.</summary>
    protected override void OnDestroy() => m_curCharacter?.ClearStatusInField();
}
