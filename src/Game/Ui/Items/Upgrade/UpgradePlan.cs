using OVMod.Data;

namespace OVMod.UI;

/// <summary>The total price of several upgrade steps. The table row of a step holds the price of going to the next step.</summary>
public sealed class UpgradePlan
{
    private UpgradePlan(uint step) => Step = step;

    /// <summary>The step that the upgrade reaches.</summary>
    public uint Step { get; private set; }

    public EPOINT_TYPE Currency { get; private set; } = EPOINT_TYPE.GAME_POINTS;

    public long Cost { get; private set; }

    public List<ConsumePanel.MaterialInfo> Materials { get; } = [];

    public bool CanPay => PlayerManager.LocalPlayer?.HaveAsset(Currency, Cost) == true && ConsumeDialog.IsEnoughMaterials(Materials);

    /// <summary>Adds up the steps from one to another. Stops at the first step without a row.</summary>
    public static UpgradePlan Between(uint from, uint to, Func<uint, Upgrade?> rowOf)
    {
        var plan = new UpgradePlan(from);
        while (plan.Step < to && rowOf(plan.Step) is { } row)
            plan.Add(row);
        return plan;
    }

    /// <summary>Adds up as many steps as the player can pay for now.</summary>
    public static UpgradePlan Affordable(uint from, uint top, Func<uint, Upgrade?> rowOf)
    {
        var plan = new UpgradePlan(from);
        while (plan.Step < top)
        {
            if (rowOf(plan.Step) is not { } row)
            {
                Logger.Error("Invalid upgrade info.");
                break;
            }
            plan.Add(row);
            if (plan.CanPay)
                continue;
            plan.Subtract(row);
            break;
        }
        return plan;
    }

    /// <summary>Whether the plan has a step and the player can pay for it. Tells the player what is missing if not.</summary>
    public bool Check(uint from)
    {
        if (Step > from && CanPay)
            return true;
        TellShortage(Currency, Cost, Materials);
        return false;
    }

    /// <summary>Names the currency and the materials of which the player has too little, and where coins are found.</summary>
    public static void TellShortage(EPOINT_TYPE currency, double cost, List<ConsumePanel.MaterialInfo> materials)
    {
        var missing = materials.Where(material => !material.IsEnough).Select(material => material.m_reference.Name).ToList();
        var isPoor = PlayerManager.LocalPlayer?.HaveAsset(currency, cost) != true;
        if (isPoor)
            missing.Add(TextTable.Localization(currency.ToString()));
        var source = isPoor && currency == EPOINT_TYPE.GAME_POINTS ? TextTable.Localization("FOUND_GAME_POINTS") : "";
        DialogManager.MessageIndirect(TextTable.Format("NOT_ENOUGH_MATERIALS_TO_UPGRADE", string.Join(", ", missing), source).TrimEnd());
    }

    /// <summary>Asks the player to confirm the total price and all materials.</summary>
    public void Confirm(string captionId, string questionId, Action yes)
    {
        if (DialogManager.Open<ConsumeInfoDialog>("MAX_UPGRADE_ITEM_DIALOG") is not { } question)
            return;
        question.SetMessage(TextTable.Localization(captionId), TextTable.Localization(questionId), TextTable.Format("UPGRADE_MAX_COMMENT", Step));
        question.SetCost(Currency, Cost, Materials);
        question.SetConsumeCallback(yes);
    }

    /// <summary>The stats of an item or a battleship with the given upgrade stats in place of its own. A unit has its own StatsAfter.</summary>
    public static Stats.Collection? StatsAfter(Instance.Refered? thing, Stats.Collection? upgradeStats)
    {
        if (thing is null || upgradeStats is null)
            return null;
        var list = new Stats.Collection(thing.DefaultStatList);
        list.Add(thing.AdditionalStatList);
        list.Add(upgradeStats);
        return list;
    }

    private void Add(Upgrade row)
    {
        (Step, Currency, Cost) = (Step + 1, row.Currency, Cost + row.Cost);
        foreach (var material in row.MaterialList)
            ConsumeDialog.AddMaterial(Materials, material.id, material.count);
    }

    private void Subtract(Upgrade row)
    {
        (Step, Cost) = (Step - 1, Cost - row.Cost);
        foreach (var material in row.MaterialList)
            ConsumeDialog.SubMaterial(Materials, material.id, material.count);
    }
}
