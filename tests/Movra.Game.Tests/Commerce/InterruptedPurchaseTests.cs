using Movra.Engine.Assets;
using Movra.Game.Tests.Items;
using Movra.Server;

namespace Movra.Game.Tests.Commerce;

/// <summary>
/// Buys a pack of each kind, restarts the server and the client at a given step of the purchases, and checks that paid
/// goods arrive exactly once.
/// </summary>
public class InterruptedPurchaseTests : PlayerTest
{
    private const string PaymentCallback = "pay_callback.php";

    public InterruptedPurchaseTests() : base("""{"boatView":{"special":{"221":1}}}""")
    {
        ResourceManager.clientConfig = JsonTree.Parse(AssetStore.Current.ReadText("client.json"))!;
        UserPlatformMgr.instance.SelectPayPlatformAdapter();
    }

    private static int PendingOrderCount =>
        GlobalManager.main_actor!.Need<PlayerLocalStorageController>().GetInt("order_count");

    [Theory]
    [InlineData("offered")]
    [InlineData("confirmed")]
    [InlineData("delivered")]
    [InlineData("received")]
    public void Confirmed_purchases_arrive_once_and_others_never(string lastStep)
    {
        var packs = InTransaction(tx => FindOnePackOfEachKind(tx.GetPlayer(1)));
        var expectedCounts = CountGoods(Request("IndexAction.run").res, packs);
        Faults.AddHttpFault(PaymentCallback, new Fault.Closed(), times: 1000);
        foreach (var pack in packs)
        {
            Player.Need<ZubShopController>().purchase_time = 0;
            Player.Need<ZubShopController>().BuyPack(pack);
            WaitFor(() => IsOpen("PlayMoneyUI"));
            if (lastStep != "offered")
                AgreeToPay();
            else if (pack != packs[^1])
                Click(Screen("PlayMoneyUI"), "CancelBtn");
        }
        if (lastStep != "offered")
            foreach (var (id, count) in packs.SelectMany(static id =>
                new Pack(id).Goods.Select(static item => (item.Id, item.Count))))
                expectedCounts[id] += count;
        if (lastStep == "delivered")
        {
            Faults.Clear();
            Faults.AddHttpFault(PaymentCallback, new Fault.LostReply(), times: 1000);
            WaitFor(() =>
                InTransaction(tx => packs.TrueForAll(pack => tx.GetPlayer(1).ServerData.Long("bought." + pack) > 0)));
        }
        else if (lastStep == "received")
        {
            Faults.Clear();
            WaitFor(() => PendingOrderCount == 0);
        }

        Faults.Clear();
        MoveServer();
        var properties = EnterGame().GetPropController();
        WaitFor(() => PendingOrderCount == 0);

        var serverData = Request("IndexAction.run").res;
        Assert.Equal(expectedCounts, CountGoods(serverData, packs));
        Assert.Equal(expectedCounts, CountGoods(properties.m_jsonTree, packs));
    }

    private static List<string> FindOnePackOfEachKind(Player player)
    {
        var (offers, packs) = (new Offers(player), player.Tables["payment_pc_h5"]);
        var kinds = packs.GroupBy(pack => pack.Value.Text("type"), pack => pack.Key).ToList();
        foreach (var kind in kinds.Where(kind => packs[kind.First()].Long("duration_time") > 0))
            offers.Open(kind.Key);
        return [.. kinds.Select(kind => kind.First(offers.IsOnSale))];
    }

    private static Dictionary<string, int> CountGoods(JsonTree playerData, List<string> packs) =>
        packs.SelectMany(static id => new Pack(id).Goods).Select(static item => item.Id).Distinct().ToDictionary(
            static id => id, id => playerData.GetInt(id == "D" ? "user_info.score.D" : "bagView.item_list." + id));
}
