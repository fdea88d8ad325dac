/*
 * Shows one ship and one module at a time and runs a timed test of the module. Buttons and toggles
 * lead to ActivateShip and ActivateModule, which ignore an index out of range, hide the old object
 * and reveal the new one. OnActivate fires the module and sets m_activateDuration, which OnUpdate
 * counts down to 0; until then a new test is refused. Modules can be shown only after a toggle has
 * chosen their category.
 */
using OVMod.Engine.Ui;
using OVMod.Entity.ShipComponent;
using OVMod.UI;

namespace OVMod.Dev;

/// <summary>A developers' scene for battleships: steps through ships and modules, and fires a module at test targets.</summary>
public sealed class ShipManagement : Scene.Scene
{
    public sealed class Category
    {
        public ESHIP_MODULE_CATEGORY m_category;
        public Module[] m_modules = [];
    }

    private const float TestSeconds = 10, ActiveSeconds = 6, DelaySeconds = 2;

    public ESHIP_MODULE_CATEGORY m_category = ESHIP_MODULE_CATEGORY.SHIP_MODULE_UNKNOWN;
    public Button? m_prevButton, m_nextButton, m_activateButton, m_prevShipButton, m_nextShipButton;
    public Label? m_moduleNameLabel, m_timeLabel, m_shipNameLabel;
    public Widget? m_timeSlider;
    public Node[] m_testTargets = [];
    public Entity.Ship[] m_shipTable = [];
    public Category[] m_moduleTable = [];

    private Entity.Ship? m_activateShip;
    private Module? m_activateModule;
    private Category? m_curCategory;
    /// <summary>
    /// -1 means nothing chosen yet, so that index 0 is not taken for the one already shown.
    /// </summary>
    private int m_shipIndex = -1, m_moduleIndex = -1;
    private float m_defSliderWidth, m_activateDuration;

    public void ActivateShip(int shipIndex)
    {
        // As uint, -1 becomes 4294967295, so one comparison refuses both ends and OnPrevShip needs
        // no check of its own at index 0.
        if (shipIndex == m_shipIndex || (uint)shipIndex >= (uint)m_shipTable.Length)
            return;
        m_shipIndex = shipIndex;
        m_activateShip.Reveal(false);
        m_activateShip = m_shipTable[shipIndex];
        m_activateShip.Reveal(true);
        Fit(m_prevShipButton, m_nextShipButton, m_shipNameLabel, m_activateShip, shipIndex, m_shipTable.Length);
    }

    public void ActivateModule(int moduleIndex)
    {
        if (m_curCategory is not { m_modules: { } modules } || moduleIndex == m_moduleIndex || (uint)moduleIndex >= (uint)modules.Length)
            return;
        m_moduleIndex = moduleIndex;
        m_activateModule.Reveal(false);
        m_activateModule = modules[moduleIndex];
        m_activateModule.Reveal(true);
        Fit(m_prevButton, m_nextButton, m_moduleNameLabel, m_activateModule, moduleIndex, modules.Length);
    }

    /// <summary>Called by toggles that are named after their category: "weapon", "defence", "support".</summary>
    public void OnActivateCategory(Node go)
    {
        // Ignores a toggle that is switched off. "weapon" becomes "SHIP_MODULE_WEAPON"; an unknown
        // name, the current category or one without a table entry changes nothing.
        if (go.Get<Toggle>() is not { Value: true }
            || !Enum.TryParse("SHIP_MODULE_" + go.Name.ToUpperInvariant(), out ESHIP_MODULE_CATEGORY category)
            || category == m_category || Array.Find(m_moduleTable, entry => entry.m_category == category) is not { } found)
            return;
        (m_category, m_curCategory, m_moduleIndex) = (category, found, -1);
        // Works because the index was just set back to -1; with 0 left from the old category the
        // call would be ignored.
        ActivateModule(0);
    }

    public void OnPrev() => ActivateModule(m_moduleIndex - 1);

    public void OnNext() => ActivateModule(m_moduleIndex + 1);

    public void OnPrevShip() => ActivateShip(m_shipIndex - 1);

    public void OnNextShip() => ActivateShip(m_shipIndex + 1);

    public void OnActivate()
    {
        if (m_activateDuration > 0 || !m_activateModule.Alive())
            return;
        m_activateDuration = TestSeconds;
        m_activateButton.Allow(false);
        // Ship and module are chosen separately, so a weapon gets the spawn points of the ship now
        // shown before it fires.
        if (m_activateModule is WeaponModule weapon && m_activateShip.OrNull()?.GetSpawnPointList(weapon.m_type) is { } points)
            weapon.UpdateSpawnPoints(points);
        m_activateModule.Activate(ActiveSeconds, DelaySeconds, m_testTargets);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // The full width has to be kept, because OnUpdate overwrites the slider's own.
        m_defSliderWidth = m_timeSlider.OrNull()?.Width ?? 0;
        foreach (var category in m_moduleTable)
            foreach (var module in category.m_modules)
                module.Reveal(false);
        foreach (var ship in m_shipTable)
            ship.Reveal(false);
    }

    protected override void InitScene()
    {
        base.InitScene();
        if (Audio.Manager.IsValidInstance)
            Audio.Manager.Instance!.SetListener(m_mainCamera);
        ActivateShip(0);
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (!m_activateModule.Alive() || m_activateDuration <= 0)
            return;
        // Stopping at exactly 0 makes the test below true once per run; the next update returns
        // early.
        m_activateDuration = Math.Max(0, m_activateDuration - GameTime.Delta);
        if (m_activateDuration == 0)
        {
            m_activateButton.Allow(true);
            if (m_activateModule.IsActivated)
                m_activateModule.Inactivate();
        }
        // With 4 of 10 seconds left, a slider of 200 shrinks to 80 and the label reads 6.0; at the
        // end it reads 0.0.
        if (m_timeSlider.Alive())
            m_timeSlider.Width = (int)(m_activateDuration / TestSeconds * m_defSliderWidth);
        m_timeLabel.Print(Utils.Format("{0:f1}", m_activateDuration == 0 ? 0 : TestSeconds - m_activateDuration));
    }

    private static void Fit(Button? previous, Button? next, Label? name, Component shown, int index, int count)
    {
        // Of three entries, the first allows only next and the last only previous; a single entry
        // allows neither.
        previous.Allow(index > 0);
        next.Allow(index < count - 1);
        name.Print(shown.Node.Name);
    }
}
