using HttpRecvData;
using OVMod.Data;
using OVMod.SubSystem;
using OVMod.Tools.Driving;
using static OVMod.Tools.Captain.Bridge;
using Research = OVMod.SubSystem.Research;

namespace OVMod.Tools.Captain;

/// <summary>Handles mail, missions, free gifts, stores and research for the playing captain.</summary>
public sealed class Purser
{
    private const int MinutesBetweenMarkets = 20;

    /// <summary>The crystals that are kept for revivals.</summary>
    private const uint Reserve = 300;

    private static readonly EWATCHAD_TYPE[] s_wheels =
        [EWATCHAD_TYPE.WATCHAD_TYPE_ROULETTE0, EWATCHAD_TYPE.WATCHAD_TYPE_ROULETTE1, EWATCHAD_TYPE.WATCHAD_TYPE_ROULETTE2];

    /// <summary>The store's categories that sell for crystals, arena marks, survivor tags and war seals.</summary>
    private static readonly string[] s_shelves = ["SPECIAL", "GOLD", "PVP", "SURVIVAL", "RVR"];

    private DateTime m_nextMarket;

    /// <summary>The number of research levels that the captain has.</summary>
    public static long StudyLevels => Studies.Sum(study => study.CurLevel);

    private static ResearchSystem Laboratory => Manager.GetSystem<ResearchSystem>()!;

    private static IEnumerable<Research> Studies => ResearchTable.Instance.GetList().Select(row => Laboratory.FindTech(row.Id)!);

    public static void CollectGifts()
    {
        if (Try(Http.ReqMailList) is SMailInfoRecv { MailInfo: [_, ..] mails })
            Try(done => Http.ReqMailDelete(mails.ConvertAll(mail => mail.MailId), done));
        Buy("GOLD_GIFT");
        Buy("CASH_GIFT");
        foreach (var wheel in Me.IsRouletteReward ? s_wheels : [])
            Try(done => Http.ReqRecvWatchadReward(wheel, 0, 1, done));
    }

    /// <summary>Turns the wheels in turn until the crystals are used up.</summary>
    public static void TurnWheels()
    {
        for (var turn = 0; Me.IsRouletteReward && Me.CashPoints >= Prices.WheelTurn; turn++)
            if (Try(done => Http.ReqRecvWatchadReward(s_wheels[turn % s_wheels.Length], 1, 0, done)) is null)
                return;
    }

    public static void CollectEnergy()
    {
        Buy("ENERGY_GIFT");
        Try(done => Http.ReqRecvWatchadReward(EWATCHAD_TYPE.WATCHAD_TYPE_ENENGY_TICKET, 0, 1, done));
    }

    /// <summary>Buys a product. Returns false when it is sold out, not available yet, or too expensive.</summary>
    public static bool Buy(string id) =>
        Manager.GetSystem<Store>()!.Find(id) is { } product && Try(done => Http.ReqProductPurchase(product.PLProduct, done)) is not null;

    /// <summary>Claims all completed missions, including those that only follow after a claim.</summary>
    public static void ClaimMissions()
    {
        var book = Ach.AchievementManager.Counters!;
        for (var isPaid = true; isPaid;)
        {
            if (book.GetUpdatedAchievementList() is [_, ..] news)
                Try(done => Http.ReqAchieveUpdate(news, done));
            isPaid = false;
            foreach (var mission in book.GetAchievementList("").FindAll(each => each.IsCompletion && each.Reference!.Category != "PLATFORM"))
            {
                book.Claim(mission, _ => isPaid = true);
                for (var frame = 0; frame < 50 && mission.IsCompletion; frame++)
                    DriveScript.HeadlessFrame(0.01f);
            }
        }
    }

    /// <summary>Buys one of each missing material, or coins, for crystals and for each kind of tokens. Returns true when it has bought anything.</summary>
    public static bool VisitStores(IReadOnlySet<string> lacking)
    {
        var products = s_shelves.SelectMany(shelf => Manager.GetSystem<Store>()!.GetCategory(shelf).ProductList);
        var offers = products.Where(product => lacking.Contains(product.Article) && product.PaymentType is not (EPOINT_TYPE.GAME_POINTS or EPOINT_TYPE.FREE));
        return offers.ToList().GroupBy(product => (product.Article, product.PaymentType)).Select(group => group.MinBy(product => product.PaymentValue)!)
            .Count(product => (product.PaymentType != EPOINT_TYPE.CASH_POINTS || Me.CashPoints >= Reserve) && Buy(product.Id)) > 0;
    }

    /// <summary>Buys missing materials in the black market, for coins.</summary>
    public void VisitMarket(IReadOnlySet<string> lacking)
    {
        if (!Me.IsUnlockGeneralStore || UCTime.Now < m_nextMarket || !Ask("the market's offers", Http.ReqGeneralProductList))
            return;
        m_nextMarket = UCTime.Now.AddMinutes(MinutesBetweenMarkets);
        foreach (var offer in Manager.GetSystem<GeneralStore>()!.ProductList.ToList())
            if (offer is { purchased: false, paymentType: EPOINT_TYPE.GAME_POINTS } && lacking.Contains(offer.article) && Me.GamePoints > 1.5 * offer.paymentValue)
                Try(done => Http.ReqGeneralProductPurchase(offer, done));
    }

    /// <summary>Starts the cheapest research if none is running and it costs no more than a third of the coins.</summary>
    public static void Study()
    {
        if (!Me.IsUnlockResearchSystem || !Laboratory.IsAvailableTechUp())
            return;
        var open = Studies.Where(study => study.Reference.PlayerLevel <= Me.Level && study.CurLevel < Math.Min(study.Reference.MaxLevel, Me.Level) && IsAffordable(study));
        if (open.MinBy(study => study.Reference.CalculateLevelUpCost(study.CurLevel, out _)) is { } cheapest)
            Ask($"the study {cheapest.Id}", done => Http.ReqResearchStart(cheapest.Id, answer =>
            {
                if (answer is SResearchStartRecv { isSuccess: true } begun)
                    cheapest.Start(begun.TargetLevel, begun.TimeRequired);
                done(answer);
            }));
    }

    private static bool IsAffordable(Research study) =>
        study.Reference.CalculateLevelUpCost(study.CurLevel, out var currency) * (currency == EPOINT_TYPE.GAME_POINTS ? 3 : 1) <= Me.GetAsset(currency);
}
