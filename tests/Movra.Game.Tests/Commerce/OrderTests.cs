using Movra.Engine.Assets;
using Movra.Game.Tests.Items;
using Movra.Server;

namespace Movra.Game.Tests.Commerce;

/// <summary>Every kind of pack is bought, and the game ends at one step of the purchases.</summary>
public class OrderTests : PlayerTest
{
    private const string PayService = "pay_callback.php";

    public OrderTests() : base("""{"boatView":{"special":{"221":1}}}""")
    {
        ResourceManager.clientConfig = JsonTree.Parse(AssetStore.Current.ReadText("client.json"))!;
        UserPlatformMgr.instance.SelectPayPlatformAdapter();
    }

    private static int Pending => GlobalManager.main_actor!.Need<PlayerLocalStorageController>().GetInt("order_count");

    [Theory]
    [InlineData("asked")]
    [InlineData("agreed")]
    [InlineData("delivered")]
    [InlineData("told")]
    public void What_was_agreed_to_arrives_once_and_nothing_else_does(string lastStep)
    {
        var packs = InTransaction(tx => OneOfEachKind(tx.PlayerOf(1)));
        var expected = GoodsOf(Request("IndexAction.run").res, packs);
        Faults.Http(PayService, new Fault.Closed(), times: 1000);
        foreach (var pack in packs)
        {
            Player.Need<ZubShopController>().purchase_time = 0;
            Player.Need<ZubShopController>().BuyPack(pack);
            WaitFor(() => IsOpen("PlayMoneyUI"));
            if (lastStep != "asked")
                AgreeToPay();
            else if (pack != packs[^1])
                Click(Screen("PlayMoneyUI"), "CancelBtn");
        }
        if (lastStep != "asked")
            foreach (var (id, count) in packs.SelectMany(static id =>
                new Pack(id).Goods.Select(static line => (line.Id, line.Count))))
                expected[id] += count;
        if (lastStep == "delivered")
        {
            Faults.Clear();
            Faults.Http(PayService, new Fault.LostReply(), times: 1000);
            WaitFor(() =>
                InTransaction(tx => packs.TrueForAll(pack => tx.PlayerOf(1).ServerData.Long("bought." + pack) > 0)));
        }
        else if (lastStep == "told")
        {
            Faults.Clear();
            WaitFor(() => Pending == 0);
        }

        Faults.Clear();
        MoveServer();
        var store = EnterGame().GetPropController();
        WaitFor(() => Pending == 0);

        var server = Request("IndexAction.run").res;
        Assert.Equal(expected, GoodsOf(server, packs));
        Assert.Equal(expected, GoodsOf(store.m_jsonTree, packs));
    }

    private static List<string> OneOfEachKind(Player player)
    {
        var (offers, packs) = (new Offers(player), player.Tables["payment_pc_h5"]);
        var kinds = packs.GroupBy(pack => pack.Value.Text("type"), pack => pack.Key).ToList();
        foreach (var kind in kinds.Where(kind => packs[kind.First()].Long("duration_time") > 0))
            offers.Open(kind.Key);
        return [.. kinds.Select(kind => kind.First(offers.IsOnSale))];
    }

    private static Dictionary<string, int> GoodsOf(JsonTree player, List<string> packs) =>
        packs.SelectMany(static id => new Pack(id).Goods).Select(static line => line.Id).Distinct().ToDictionary(
            static id => id, id => player.GetInt(id == "D" ? "user_info.score.D" : "bagView.item_list." + id));
}
