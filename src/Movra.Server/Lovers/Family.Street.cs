using System.Text.Json.Nodes;

namespace Movra.Server;

// Searches in the street, where a lord meets companions and townspeople.
internal sealed partial class Family
{
    private const int CompanionType = 1;

    /// <summary>
    /// Lets the next companion join who needs no meetings in the street. The player must have the castle level and the
    /// VIP level that she requires. Returns her id, or null if there is none.
    /// </summary>
    public string? AddNextCompanion()
    {
        var id = Tables["girls"].FirstOrDefault(row =>
            row.Value.Int("type") == CompanionType && row.Value.Int("train_limit") == 0
                && MayMeet(row.Value) && !HasJoined(row.Key)).Key;
        if (id is not null)
            GetCompanion(id).Join();
        return id;
    }

    /// <summary>
    /// Searches the street once. A townsman's story stays open until the player makes his choice, even if he searches
    /// on meanwhile, because his client may show the story later.
    /// </summary>
    public JsonObject Search()
    {
        var result = MeetSomeone();
        if (result.Text("task_id") is { Length: > 0 } story)
        {
            // Keeps the variant ("task_limit") of a story that is still open, because each variant has its own choices
            // and clients don't send the variant with the choice.
            var openCount = player.ServerData.Int($"lovers.stories.{story}.count");
            if (openCount > 0)
                result["task_limit"] = player.ServerData.Int($"lovers.stories.{story}.task_limit");
            player.ServerData.Set($"lovers.stories.{story}.task_limit", result.Int("task_limit"));
            player.ServerData.Set($"lovers.stories.{story}.count", openCount + 1);
        }
        return result;
    }

    /// <summary>
    /// Uses all remaining searches at once. In each story, picks at random among the choices that give goods.
    /// </summary>
    public JsonArray SearchAll()
    {
        if (player.VipEffect("search_a") == 0)
            throw new RefusalException("visit_all_locked");
        JsonArray results = [];
        do
        {
            var result = MeetSomeone();
            if (result.Text("task_id") is { Length: > 0 } story)
            {
                var choice = Random.Pick(Choices(story, result.Int("task_limit"))
                    .Where(choice => choice["reward"] is not null).ToList());
                ApplyChoice(choice);
                result["Reward"] = choice["reward"]!.DeepClone();
            }
            else
                result["Reward"] = EventExtensions.Sum(
                    [Rules["meeting_gift"], result.Int("Flag") == 1 ? Rules["dowry"] : null]);
            results.Add(result);
        }
        while (Searches.Left > 0);
        return results;
    }

    public JsonNode Choose(string story, string choiceId)
    {
        var openCount = player.ServerData.Int($"lovers.stories.{story}.count");
        var choice = Choices(story, player.ServerData.Int($"lovers.stories.{story}.task_limit"))
            .FirstOrDefault(choice => choice.Text("id_num") == choiceId);
        if (choice is null || openCount < 1)
            throw RefusalException.Impossible();
        player.ServerData.Set($"lovers.stories.{story}.count", openCount - 1);
        ApplyChoice(choice);
        return choice;
    }

    /// <summary>
    /// Ends the stories that the player's client has left open, because clients don't show them again. The player gets
    /// the gift of the first choice, as if he had closed the story without choosing.
    /// </summary>
    public void EndOpenStories()
    {
        List<JsonNode?> gifts = [];
        foreach (var (story, state) in player.ServerData.At("lovers.stories").Members())
        {
            if (state.Int("count") == 0)
                continue;
            var choice = Choices(story, state.Int("task_limit")).FirstOrDefault();
            gifts.Add(choice?["reward"].MultiplyBy(state.Int("count")));
            state!["count"] = 0;
        }
        if (EventExtensions.Sum(gifts) is { Count: > 0 } reward)
            player.Award("letter_street_gifts", reward);
    }

    /// <summary>Uses up one search, and returns whom the lord has met.</summary>
    private JsonObject MeetSomeone()
    {
        Searches.Change(-1);
        var isLucky = Random.Next(100) < Rules.Double("meeting_chance") + Luck.Left * Rules.Double("chance_a_luck");
        Luck.Change(-Math.Min(Luck.Left, Rules.Int("luck_a_search")));
        player.CountDeed(Deed.LoverSearch);
        var candidates = Tables["girls"]
            .Where(row => HasJoined(row.Key) || row.Value.Int("train_limit") > 0 && MayMeet(row.Value)).ToList();
        if (isLucky && candidates.Count > 0)
        {
            var companion =
                GetCompanion(Random.Pick(candidates, row => HasJoined(row.Key) ? 1 : Rules.Int("stranger_weight")).Key);
            player.Gain(Rules["meeting_gift"]);
            return new JsonObject { ["Id"] = companion.Id, ["Flag"] = companion.MeetInStreet() ? 1 : 0 };
        }
        var (id, townsman) = Random.Pick(Tables["girls"].Where(row => row.Value.Int("type") != CompanionType).ToList());
        var story = Random.Pick(Choices(townsman.Text("event")).ToList());
        return new JsonObject { ["Id"] = id, ["Flag"] = 0, ["task_id"] = story.Text("task"),
            ["task_limit"] = story.Int("task_limit") };
    }

    private void ApplyChoice(JsonNode choice)
    {
        player.Gain(choice["reward"]);
        if (choice.Long("lord_exp") > 0)
            player.AddLordExp(choice.Long("lord_exp"));
    }

    private IEnumerable<JsonNode> Choices(string story) =>
        Tables["event_task"].Select(row => row.Value.Members().First().Value!)
            .Where(choice => choice.Text("task") == story);

    private IEnumerable<JsonNode> Choices(string story, int variant) =>
        Choices(story).Where(choice => choice.Int("task_limit") == variant);

    private bool HasJoined(string id) => Info.Int($"PYList.{id}.Love") == 1;

    private bool MayMeet(JsonNode? row) =>
        CastleLevel >= row.Int("city_lv") && player.Data.Int("user_info.vip_lv") >= row.Int("vip_lv");
}
