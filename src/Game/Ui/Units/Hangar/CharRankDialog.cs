using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>Shows a catalogue unit at each of its grades, and leads to the dialog that builds it.</summary>
public abstract class CharRankDialog : Dialog
{
    private CharInfo? m_characterInfo;
    private GearSetInfo? m_setInfo;
    private CharRankSystemInfo? m_ranks;
    private Button? m_buildButton;

    /// <summary>The unit's table row at its first grade.</summary>
    protected Character? Reference { get; private set; }

    public void SetCharacter(Character row)
    {
        Reference = row;
        UpdateInfo();
    }

    /// <summary>Shows the unit at its first grade.</summary>
    public void UpdateInfo()
    {
        if (Reference is not { } row)
            return;
        UpdateBuildButton();
        m_ranks.OrNull()?.SetRefCharacter(row);
        UpdateRank();
    }

    public void OnPrevRank()
    {
        m_ranks.OrNull()?.OnPrevRank();
        UpdateRank();
    }

    public void OnNextRank()
    {
        m_ranks.OrNull()?.OnNextRank();
        UpdateRank();
    }

    /// <summary>Shows the unit and its set at the chosen grade.</summary>
    public void UpdateRank()
    {
        if (m_ranks.OrNull()?.Current is not { } rank)
            return;
        m_characterInfo.OrNull()?.SetCharacter(rank);
        m_setInfo.OrNull()?.SetCharacter(rank);
    }

    public void OnBuild()
    {
        if (Reference is not { } row)
            return;
        if (!TutorialManager.IsProgressing && PlayerManager.LocalPlayer?.CharacterInventory.FindWithRef(row.Id) is not null)
            DialogManager.OptionalMessageIndirect(TextTable.Format("ALREADY_HAVE_THE_CHARACTER", row.Name), OpenCombinationDialog)?.LeadOn();
        else
            OpenCombinationDialog();
    }

    public void OpenCombinationDialog()
    {
        if (Reference is { } row)
            CharCombinationDialog.Show(row);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.UPDATE_ITEM_LIST, UpdateBuildButton);
    }

    /// <summary>Without all materials the button is dim, but it still opens the recipe.</summary>
    private void UpdateBuildButton()
    {
        var recipe = Reference is { } row ? CombinationTable.Instance.Find(row.Id) : null;
        m_buildButton.Allow(recipe is not null);
        m_buildButton.ShowReadiness(recipe?.MaterialList.All(material => PlayerManager.LocalPlayer?.Inventory.FindWithRef(material.id)?.Count >= material.count) != false);
    }
}
