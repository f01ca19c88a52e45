using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>The theme activity: the types of "theme_activity", which are lists of tasks (by the deeds' family "theme") or stores.</summary>
internal sealed class Themes : Feature
{
    private const string Event = "THEME", Coin = "AC";

    public static JsonObject View(Player player)
    {
        if (player.Turn.Calendar.Running(Event) is not { } run)
            return new JsonObject { ["theme_id"] = "" };
        var types = player.Tables["theme_activity"].DeepClone().AsObject();
        foreach (var (type, data) in types)
            (data!["type"], data["num"]) = (type, Progress(player, type, run));
        types.Merge(player.StateIn(run).CopyOf("types"));
        return new JsonObject
        {
            ["theme_id"] = "1", ["start_time"] = run.Start, ["end_time"] = run.End, ["reward_time"] = run.End,
            ["theme_item_id"] = Coin, ["theme_item_num"] = player.Owned(Coin), ["theme_data"] = types,
        };
    }

    public static void Claim(Player player, string type, string index)
    {
        var (run, task) = (player.InEvent(Event), RowOf(player, type, index, "condition"));
        player.StateIn(run).TakeOnce($"types.{type}.task.{index}.fn", Progress(player, type, run) >= task.Number("condition"), mark: 2);
        player.Gain(task["reward"]);
    }

    public static void Buy(Player player, string type, string index, int count)
    {
        var offer = RowOf(player, type, index, "consume_item");
        player.StateIn(player.InEvent(Event)).CountPurchase($"types.{type}.task.{index}.buy_num", count, offer.Number("limit"));
        new Bill(player, player.Tables).Add(offer["consume_item"], count).Pay();
        player.Gain(offer["reward"].Amounts().Select(item => (item.Id, item.Amount * count)).ToTree());
    }

    public override void AddLoginData(Player player, JsonObject data) => data["themeActivity"] = View(player);

    private static long Progress(Player player, string type, Period run) => Goal.Of(player.Tables, "theme", type).Progress(player, run.Id);

    private static JsonObject RowOf(Player player, string type, string index, string column) =>
        player.Tables["theme_activity"].Tree($"{type}.task.{index}") is { } row && row.ContainsKey(column) ? row
            : throw Refusal.Impossible();
}
