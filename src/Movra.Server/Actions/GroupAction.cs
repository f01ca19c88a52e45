using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Handles requests about alliances: members, ranks, technology, gifts, and help between members.</summary>
internal sealed partial class GroupAction : GameAction
{
    private HelpList HelpList => new(Player);

    /// <summary>
    /// Asks the alliance for help with a construction (type 1), research (type 2) or healing (type 4). Each helper
    /// shortens the remaining time. The embassy's level limits the number of helpers.
    /// </summary>
    public void askGroupHelp()
    {
        var (helpType, slotId) = (Form.Int("type"), Form.Id("build_idu"));
        if (!Player.HasAlliance)
            throw new RefusalException("clan_unlock");
        if (HelpList.FindWork(helpType, slotId) is not var (job, endKey))
            throw new RefusalException("help_work_over");
        if (job.Int("help") == 1)
            throw new RefusalException("help_asked");
        var (rules, building) = (Tables["kelda_rule"], Player.GetBuilding(slotId));
        var maxHelpers = Math.Max(rules.Int("help_num"),
            Player.BuildingRow(Embassy.BuildingType, Player.HighestLevel(Embassy.BuildingType))
                .Int("effect_show.can_help_num"));
        var request = new JsonObject
        {
            ["type"] = helpType, ["idu"] = slotId, ["start_time"] = job.Long("start_time"),
            ["end_time"] = job.Long(endKey), ["current"] = 0, ["max"] = maxHelpers,
            ["share"] = Math.Max(rules.Long("help_time"), (job.Long(endKey) - Now) / 100),
            ["name"] = Player.Name, ["head"] = Player.Data.Text("lord.head"), ["build_id"] = building.Text("build_id"),
            ["lv"] = building.Int("build_lv"), ["tech_id"] = building.Text("tech_id"),
            ["tech_lv"] = building.Int("tech_lv"),
        };
        job["help"] = 1;
        HelpList.Requests.Add(request);
        // Lets NPC members help at once, but leaves up to half of the help to the other players in the alliance.
        var alliance = Player.Alliance!;
        var allies = alliance.Members.ToLookup(ally => ally.IsNpc);
        foreach (var ally in allies[true].Take(maxHelpers - Math.Min(maxHelpers / 2, allies[false].Count() - 1))
            .TakeWhile(_ => job.Long(endKey) > Now))
            alliance.Help(ally, Player.Id, request);
        alliance.PushHelpBadge();
        // Updates the end times in all requests: speed-up items may have changed them, and clients use those in the
        // reply.
        foreach (var help in HelpList.Requests)
            if (HelpList.FindWork(help.Int("type"), help.Text("idu")) is var (record, key))
                help!["end_time"] = record.Long(key);
        Reply.Set("help_list." + Player.Uidk, HelpList.Requests.DeepClone());
        Player.CatchUp();
    }

    /// <summary>Returns the player's own requests, and those of others that he can still help with.</summary>
    public void checkGroupHelp()
    {
        var alliance = RequireAlliance(AllianceRank.R1);
        var lists = Reply.GetOrAdd("help_list");
        foreach (var (asker, request) in alliance.HelpRequestsFor(Player)
            .Concat(alliance.HelpRequests.Where(asked => asked.Asker == Player.Id)))
            ((JsonArray)(lists[Player.UidkOf(asker)] ??= new JsonArray())).Add(request.DeepClone());
    }

    public void helpOne()
    {
        var (asker, helpType) = (Player.IdOf(Form.Id("fid")), Form.Int("type"));
        var (slotId, soldier) = (Form.Id("build_idu"), Form.Id("soldier_id"));
        Help(
            asked => asked.Asker == asker && asked.Request.Int("type") == helpType
                && asked.Request.Text("idu") == slotId && asked.Request.Text("soldier_id") == soldier,
            "msg_clan_help_1");
    }

    public void helpAll() => Help(_ => true, "msg_clan_help_done");

    /// <summary>
    /// Gives a player of rank R4 or above the resource that he has chosen. He has to wait before he can ask again.
    /// </summary>
    public void transportMe()
    {
        var (resource, rules) = (Form.Id("res_id"), Tables["kelda_rule"]);
        if (Player.AllianceRank < AllianceRank.R4 || resource is not ("G" or "W" or "S" or "I" or "R"))
            throw new RefusalException("msg_impossible_check");
        if (Player.ServerData.Long("next_support") is var nextSupport && nextSupport > Now)
            throw TooEarly("support_given", nextSupport);
        Player.ServerData["next_support"] = Now + rules.Long("support_cd");
        Player.ChangeGoods(resource, rules.Long("support_res"));
    }

    private void Help(Predicate<(long Asker, JsonObject Request)> isSelected, string refusalCode)
    {
        var alliance = RequireAlliance(AllianceRank.R1);
        if (alliance.HelpRequestsFor(Player).FindAll(isSelected) is not { Count: > 0 } requests)
            throw new RefusalException(refusalCode);
        foreach (var (asker, request) in requests)
            alliance.Help(LordSummary.Of(Player), asker, request);
        var coinsBefore = HelpList.CoinsToday;
        Player.CountDeed(Deed.Help, requests.Count);
        Player.AllianceCoins += HelpList.CoinsToday - coinsBefore;
        alliance.PushHelpBadge();
        (Reply["group_gold"], Reply["group_gold_cur"], Reply["help_num"]) =
            (Player.AllianceCoins, HelpList.CoinsToday, requests.Count);
        Reply["tipNum"] = alliance.GetRecord(Player)["tipNum"]!.DeepClone();
    }
}
