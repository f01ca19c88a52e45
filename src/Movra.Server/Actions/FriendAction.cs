using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Friends, invitations, and the diamond factory, which makes diamonds out of materials.</summary>
internal sealed partial class FriendAction : GameAction
{
    /// <summary>Returns the diamond factory's state: the player's materials and the running production.</summary>
    public static JsonObject DiamondFactoryOf(Player player) => new()
    {
        ["my_gift"] = player.Tables["diamond_factory"].SelectMany(static row => row.Value.At("item").Amounts())
            .Select(item => (item.Id, player.GetOwnedAmount(item.Id))).Distinct()
                .Where(static item => item.Item2 > 0).ToTree(),
        ["end_time"] = player.Data.Long("maincity.combine_diamond.end_time"),
        ["type"] = player.Data.Text("maincity.combine_diamond.type"),
        ["today_get"] = Friends.GiftCrystals(player).Int("num"),
        ["gift_list"] = Friends.GiftCrystals(player) is var gift && gift.Int("num") > 0 ? new JsonArray(gift) : [],
    };

    public void dimondView() => Reply.Merge(DiamondFactoryOf(Player));

    /// <summary>Starts to make diamonds in the diamond factory.</summary>
    public void combineDiamond()
    {
        var type = Form.Id("type");
        if (Tables["diamond_factory"].Tree(type) is not { } row || Player.Data.At("maincity.combine_diamond") != null)
            throw new RefusalException("msg_impossible_check");
        NewBill().Add(row["item"]).Pay();
        Player.Data.Set(
            "maincity.combine_diamond", new JsonObject { ["end_time"] = Now + row.Long("time"), ["type"] = type });
        Reply["end_time"] = Now + row.Long("time");
        Reply["type"] = type;
    }

    /// <summary>Collects the diamonds when the factory has finished.</summary>
    public void getCombineDiamond()
    {
        var (running, end) =
            (Player.Data.At("maincity.combine_diamond"), Player.Data.Long("maincity.combine_diamond.end_time"));
        if (running == null || end > Now)
            throw new RefusalException("msg_code_4");
        Player.ChangeGoods("D", Tables["diamond_factory"].Long(running.Text("type") + ".d"));
        Player.Data.Drop("maincity.combine_diamond");
    }
}
