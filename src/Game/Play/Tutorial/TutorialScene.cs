/*
 * Lends the player a team for one battle and takes it back on the way out. OnCreate fills the
 * player's inventories and team from m_charSupplies, and the script then calls the public Tutorial
 * methods to reveal the HUD's panels and to lock or release the controls. NextScene removes the
 * borrowed data and asks the server for the player's own; Leave then ends the tutorial's chapter
 * before the scene changes or the app restarts. Leaving counts as a skip unless TutorialEnd has
 * cleared m_isSkipTutorial first.
 */
using OVMod.Network;
using OVMod.SubSystem;
using OVMod.UI;

namespace OVMod.Scene;

/// <summary>
/// The first battle of a new player. A borrowed team replaces the player's own until the scene is left, and the scene's
/// script introduces the controls one by one.
/// </summary>
public sealed class TutorialScene : Adventure
{
    /// <summary>A borrowed unit and its equipment, by reference ids.</summary>
    public sealed class CharSupplies
    {
        public string m_id = "";
        [Names("tb_character")]
        public string m_refId = "";
        [Names("tb_item")]
        public string m_weapon = "", m_backpack = "", m_skill0 = "", m_skill1 = "", m_skill2 = "", m_ultimate = "";

        /// <summary>
        /// Pairs each slot's name with the item meant for it. Empty items are still listed here,
        /// and Supply leaves them out.
        /// </summary>
        public (string Slot, string Item)[] Worn =>
            [("WEAPON", m_weapon), ("BACKPACK", m_backpack), ("SKILL0", m_skill0), ("SKILL1", m_skill1), ("SKILL2", m_skill2), ("ULTIMATE", m_ultimate)];
    }

    private const uint SuppliedLevel = 80;
    private const float EndSeconds = 0.1f;

    public CharSupplies[] m_charSupplies = [];

    /// <summary>The level of the enemies.</summary>
    public int m_npcLevel = 1;

    /// <summary>
    /// Null until the default dialogs exist, and also if the HUD is of another type, so its users
    /// check for null.
    /// </summary>
    private TutorialHud? m_tutorialHud;
    /// <summary>
    /// m_isLeaving lets NextScene run only once, for example when the player leaves during the
    /// delay that TutorialEnd has started.
    /// </summary>
    private bool m_isSkipTutorial = true, m_isLeaving;

    public override string SceneName => "Tutorial";

    public override string GetExitConfirmMessage() => "BATTLE_TUTORIAL_SKIP_MESSAGE";

    // ---------- called by the script ----------

    public void TutorialLockControl()
    {
        m_tutorialHud.OrNull()?.LockControl(true, true);
        SleepAllActors();
    }

    public void TutorialUnlockControl()
    {
        // Reverses TutorialLockControl step by step: the units wake before the player can command
        // them again.
        WakeUpAllActors();
        m_tutorialHud.OrNull()?.LockControl(false, true);
    }

    public void TutorialOpenDefaultHud() => m_tutorialHud.OrNull()?.OpenSubPanels();

    public void TutorialOpenMovingPanel() => TutorialHud.Reveal(m_tutorialHud?.m_tutorialMovingPanel);

    public void TutorialOpenAttackPanel() => TutorialHud.Reveal(m_tutorialHud?.m_tutorialAttackPanel);

    public void TutorialOpenTechniquePanel() => TutorialHud.Reveal(m_tutorialHud?.m_tutorialTechniquePanel);

    public void TutorialOpenOtherCharacter() => TutorialHud.Reveal(m_tutorialHud?.m_tutorialCharacterPanel);

    public void TutorialActivateDodgeButton() => TutorialHud.Reveal(m_tutorialHud?.m_tutorialDodgePanel);

    public void TutorialCharacterSpeedDown() => Participant?.GetActivatedCharacterEntity()?.SetActionSpeed(0.5f);

    public void TutorialActivateWarning() => m_tutorialHud.OrNull()?.ShowWarning();

    public void TutorialTagoutCharacter()
    {
        // The camera lets go of the unit before it is tagged out, so that it does not follow it
        // away.
        m_cameraAnchor.OrNull()?.Reset();
        SetCameraTarget(null);
        Participant?.GetActivatedCharacterEntity()?.TagOut(false);
    }

    public void TutorialResetPosition()
    {
        // Needs at least one start position in the current phase and uses the first; otherwise the
        // unit stays where it is.
        if (PhaseController?.GetCurrentPhase()?.m_startPosition is not [var start, ..] || Participant?.GetActivatedCharacterEntity() is not { } unit)
            return;
        unit.SetPosition(start.WorldPosition);
        unit.SetRotation(start.WorldRotation);
    }

    public void TutorialEnd()
    {
        // Must be cleared before NextScene runs, because Leave passes it on to EndChapter.
        m_isSkipTutorial = false;
        Delay(EndSeconds, NextScene);
    }

    // ---------- entering and leaving ----------

    public override string GetExitPrice() => "LEAVE_COSTS_LESSON";

    public override bool OnPressedBackKey() => DialogManager.Instance?.BackKeyProcessing() == true;

    /// <summary>Loads the player's own data from the server again, then leaves.</summary>
    public override void NextScene()
    {
        if (m_isLeaving)
            return;
        m_isLeaving = true;
        m_tutorialHud.OrNull()?.HideWayOut();
        StraightenOut();
        SleepAllActors();
        if (PlayerManager.LocalPlayer is { } player)
        {
            // Everything borrowed is removed before the request, so that none of it is left beside
            // the data that the server sends.
            player.ClearTeamMember();
            player.ClearCharInven();
            player.ClearItemInven();
            player.UpdateReference();
        }
        // Anything but true, which includes a missing network manager, means that no answer is to
        // be expected, so Leave is called here as a failure.
        if (HttpNetworkManager.Instance?.ReqPlayerInfo(answer => Leave(answer.isSuccess)) != true)
            Leave(false);
    }

    private void Leave(bool hasOwnThings)
    {
        // The answer can arrive when the scene is already gone.
        if (!this.Alive())
            return;
        if (TutorialManager.Instance is { } tutorial)
            tutorial.EndChapter(m_isSkipTutorial, Go);
        else
            Go();

        // Without the player's own units the lobby would be empty.
        void Go()
        {
            // Calls the base method, since this class's own NextScene returns at once while
            // m_isLeaving is set.
            if (hasOwnThings)
                base.NextScene();
            else
                DialogManager.Message("ERROR_OCCURRED", App.Restart);
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (TutorialManager.Instance is { } tutorial)
            tutorial.FlipHorGuideAnchor = !App.DPad4LeftHands;
        if (PlayerManager.LocalPlayer is { } player)
            Supply(player);
        Stats.Booster.ResetSystem();
        if (Stats.Booster.IsValidInstance)
            Stats.Booster.Instance!.Level = m_npcLevel;
    }

    protected override bool Initialize()
    {
        if (base.Initialize() && App.IsValidInstance)
            return true;
        App.Restart();
        return false;
    }

    /// <summary>Does not open the HUD, which the script does.</summary>
    protected override void OnEnterProgressState() => StartPlaying();

    /// <summary>Closes the HUD's panels during a boss's entrance. The script opens them again.</summary>
    protected override void OnActiveSpecifiedActor(Entity.Actor actor)
    {
        m_defaultHUD.OrNull()?.CloseSubPanels();
        if (!m_startJimmyjib.Alive())
            return;
        m_startJimmyjib.Set(m_mainCamera.OrNull(), null);
        // Activate returns how long the camera move lasts, and Inactivate follows after that time.
        Delay(m_startJimmyjib.Activate(), m_startJimmyjib.Inactivate);
    }

    protected override void OnDisable()
    {
        // The manager is shared with other scenes, so the setting made in OnCreate is taken back
        // here.
        if (TutorialManager.Instance is { } tutorial)
            tutorial.FlipHorGuideAnchor = false;
        base.OnDisable();
    }

    protected override void OnCompletedInstantiateDefaultDialogs()
    {
        base.OnCompletedInstantiateDefaultDialogs();
        m_tutorialHud = m_defaultHUD as TutorialHud;
    }

    /// <summary>The first battle cannot be lost: the next unit takes over, and after the last one the lesson is over.</summary>
    protected override void OnLocalPlayerCharacterDie()
    {
        // A missing participant counts as having no unit left, which also ends the lesson.
        if (Participant?.CheckAvailableMember() != true)
            TutorialEnd();
    }

    protected override void ReportPlayResult(ERESULT_TYPE result) => TutorialEnd();

    private void Supply(Instance.LocalPlayer player)
    {
        var items = new List<ITEM_INFO>();
        var units = new List<SUnitInfo>();
        foreach (var supply in m_charSupplies)
        {
            var equipment = new List<EQUIP_INFO>();
            foreach (var (slot, item) in supply.Worn.Where(worn => worn.Item.Length > 0))
            {
                // The same id goes into the item and the equipment entry, which links the two:
                // unit "a" with a weapon gives "a_weapon". Each m_id must therefore be unique
                // among the supplies.
                var id = $"{supply.m_id}_{slot.ToLowerInvariant()}";
                items.Add(new() { Idx = id, ItemRefId = item, Amount = 1, UpgradeRefId = "" });
                equipment.Add(new() { Slot = slot, EquipId = id });
            }
            units.Add(new()
            {
                UnitInfo = new()
                {
                    Idx = supply.m_id, UnitRefId = supply.m_refId, Lev = SuppliedLevel,
                    UpgradeRefId = "", DurUpdatedTime = "", ExploreCompletionTime = "", DecalRefId = "", SkinRef = "", ShipRef = "",
                },
                EquipInfo = equipment,
            });
        }
        // With fewer than three supplies the remaining docks get an empty id. A fourth unit would
        // be in the inventory but not in the team.
        string Dock(int dock) => m_charSupplies.ElementAtOrDefault(dock)?.m_id ?? "";
        // The order follows the references: units name items by id, and the team names units. Team
        // 0 can be activated only once it has been prepared, and the last line needs it as the
        // active team.
        player.PrepareItemInven(items);
        player.PrepareCharInven(units);
        player.PrepareTeams([new() { TeamId = 0, szName = "NONAME", UnitId_Dock1 = Dock(0), UnitId_Dock2 = Dock(1), UnitId_Dock3 = Dock(2) }]);
        player.UpdateReference();
        player.ActivateTeam(0);
        player.TeamTable!.UpdatePreparedTeam(player.ActiveTeam!);
    }
}
