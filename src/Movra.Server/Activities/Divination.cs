using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>The astrologer's wheel, free once a day, and the tarot game that one of its prizes starts.</summary>
internal sealed class Divination : Feature
{
    private const string StatePath = "divination";

    public static JsonObject View(Player player)
    {
        var view = player.ServerData.CopyOf(StatePath);
        view["type"] = view.ContainsKey("poker") ? 2 : 1;
        view["turntable"] = new JsonArray([.. player.Tables["lottery"].Select(static prize => (JsonNode)prize.Key)]);
        return view;
    }

    public static JsonObject Spin(Player player)
    {
        var state = player.ServerData.GetOrAdd(StatePath);
        if (state.ContainsKey("poker"))
            throw RefusalException.Impossible();
        if (IsSpinFree(player))
            state["d_f"] = player.Now;
        else
            player.ChangeGoods("DIVINE1", -1);
        var id = player.Tx.Random.DrawKey(player.Tables["lottery"]);
        var tarotFlag = player.Tables["lottery"].Int(id + ".tarot");
        if (tarotFlag == 1)
        {
            var cardsByPosition =
                player.Tables["lottery_game_list"].GroupBy(static card => card.Value.Int("id"))
                    .OrderBy(static cards => cards.Key);
            state["poker"] =
                new JsonArray([.. cardsByPosition.Select(cards => (JsonNode)player.Tx.Random.DrawKey(cards))]);
            state["ids"] = new JsonArray();
        }
        else
        {
            player.Gain(player.Tables["lottery"].At(id + ".reward"));
        }
        var reply = View(player);
        (reply["id"], reply["tarot"]) = (id, tarotFlag);
        return reply;
    }

    /// <summary>
    /// Draws a tarot card. The first card is free, the second costs one tarot item, and each further card costs twice
    /// as much as the one before. Multiplier cards multiply the next reward.
    /// </summary>
    public static JsonObject Draw(Player player, int position)
    {
        var state = player.ServerData.GetOrAdd(StatePath);
        var cards = player.Tables["lottery_game_list"];
        if (state["poker"] is not JsonArray deck || state["ids"] is not JsonArray drawn || position >= deck.Count
            || drawn.Any(entry => entry![$"{position}"] != null))
            throw RefusalException.Impossible();
        player.ChangeGoods("DIVINE2", -((1 << drawn.Count) / 2));
        var cardsLeft = deck.Select(static card => $"{card}")
            .Except(drawn.Select(static entry => $"{entry.Members().First().Value}"));
        var id = player.Tx.Random.Pick(cardsLeft, card => cards.Long(card + ".weight"));
        var factor = Math.Max(1, state.Int("factor"));
        drawn.Add(new JsonObject { [$"{position}"] = id });
        state["factor"] = factor * cards.Int(id + ".multiple");
        player.Gain(cards.At(id + ".reward").MultiplyBy(factor));
        return new JsonObject { ["id"] = id, ["ids"] = drawn.DeepClone() };
    }

    public static void EndTarot(Player player) =>
        player.ServerData[StatePath] = new JsonObject { ["d_f"] = player.ServerData.Long(StatePath + ".d_f") };

    public override void AddLoginData(Player player, JsonObject data) =>
        data["divineRedTip"] =
        (player.ServerData.At(StatePath + ".ids") is JsonArray drawn ? drawn.Count == 0 : IsSpinFree(player))
            ? 1
            : 0;

    private static bool IsSpinFree(Player player) =>
        player.ServerData.Long(StatePath + ".d_f") < Calendar.DayStart(player.Now);
}
