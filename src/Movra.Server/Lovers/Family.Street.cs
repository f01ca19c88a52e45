using System.Text.Json.Nodes;

namespace Movra.Server;

// Whom a lord meets in the street.
internal sealed partial class Family
{
    private const int Lover = 1;

    /// <summary>
    /// Lets the first companion join who needs no courting and whose conditions are met; null when there is none.
    /// </summary>
    public string? Welcome()
    {
        var id = Tables["girls"].FirstOrDefault(row =>
            row.Value.Int("type") == Lover && row.Value.Int("train_limit") == 0
                && MayMeet(row.Value) && !HasJoined(row.Key)).Key;
        if (id is not null)
            Meet(id).Join();
        return id;
    }

    /// <summary>
    /// One search. The story of a townsman stays open until its choice is made, whatever is searched meanwhile: it may
    /// be told only later.
    /// </summary>
    public JsonObject Search()
    {
        var find = Find();
        if (find.Text("task_id") is { Length: > 0 } story)
        {
            // Choices are told by the story's name alone, so one that is open already comes again as it is.
            var open = player.ServerData.Int($"lovers.stories.{story}.count");
            if (open > 0)
                find["task_limit"] = player.ServerData.Int($"lovers.stories.{story}.task_limit");
            player.ServerData.Set($"lovers.stories.{story}.task_limit", find.Int("task_limit"));
            player.ServerData.Set($"lovers.stories.{story}.count", open + 1);
        }
        return find;
    }

    /// <summary>All searches at once; in each story a choice that gives things is made.</summary>
    public JsonArray SearchAll()
    {
        if (player.VipEffect("search_a") == 0)
            throw new RefusalException("visit_all_locked");
        JsonArray finds = [];
        do
        {
            var find = Find();
            if (find.Text("task_id") is { Length: > 0 } story)
            {
                var choice = Random.Pick(Choices(story, find.Int("task_limit"))
                    .Where(choice => choice["reward"] is not null).ToList());
                Take(choice);
                find["Reward"] = choice["reward"]!.DeepClone();
            }
            finds.Add(find);
        }
        while (Searches.Left > 0);
        return finds;
    }

    public JsonNode Choose(string story, string choiceId)
    {
        var open = player.ServerData.Int($"lovers.stories.{story}.count");
        var choice = Choices(story, player.ServerData.Int($"lovers.stories.{story}.task_limit"))
            .FirstOrDefault(choice => choice.Text("id_num") == choiceId);
        if (choice is null || open < 1)
            throw RefusalException.Impossible();
        player.ServerData.Set($"lovers.stories.{story}.count", open - 1);
        Take(choice);
        return choice;
    }

    private JsonObject Find()
    {
        Searches.Change(-1);
        var isLucky = Random.Next(100) < Rules.Double("meeting_chance") + Luck.Left * Rules.Double("chance_a_luck");
        Luck.Change(-Math.Min(Luck.Left, Rules.Int("luck_a_search")));
        player.CountDeed(Deed.LoverSearch);
        var lovers = Tables["girls"]
            .Where(row => HasJoined(row.Key) || row.Value.Int("train_limit") > 0 && MayMeet(row.Value)).ToList();
        if (isLucky && lovers.Count > 0)
        {
            var companion = Meet(Random.Pick(lovers, row => HasJoined(row.Key) ? 1 : Rules.Int("stranger_weight")).Key);
            player.Gain(Rules["meeting_gift"]);
            return new JsonObject { ["Id"] = companion.Id, ["Flag"] = companion.Court() ? 1 : 0 };
        }
        var (id, townsman) = Random.Pick(Tables["girls"].Where(row => row.Value.Int("type") != Lover).ToList());
        var story = Random.Pick(Choices(townsman.Text("event")).ToList());
        return new JsonObject { ["Id"] = id, ["Flag"] = 0, ["task_id"] = story.Text("task"),
            ["task_limit"] = story.Int("task_limit") };
    }

    private void Take(JsonNode choice)
    {
        player.Gain(choice["reward"]);
        if (choice.Long("lord_exp") > 0)
            player.AddLordExp(choice.Long("lord_exp"));
    }

    private IEnumerable<JsonNode> Choices(string story) =>
        Tables["event_task"].Select(row => row.Value.Members().First().Value!)
            .Where(choice => choice.Text("task") == story);

    private IEnumerable<JsonNode> Choices(string story, int limit) =>
        Choices(story).Where(choice => choice.Int("task_limit") == limit);

    private bool HasJoined(string id) => Info.Int($"PYList.{id}.Love") == 1;

    private bool MayMeet(JsonNode? row) =>
        Castle >= row.Int("city_lv") && player.Data.Int("user_info.vip_lv") >= row.Int("vip_lv");
}
