using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

// Help: members shorten each other's constructions, research and healing. A player's requests are stored in his own
// data, those of NPC lords in the alliance's data.
internal sealed partial class Alliance
{
    private const int MaxNpcRequests = 6;

    /// <summary>The requests that members can still help with.</summary>
    public List<(long Asker, JsonObject Request)> HelpRequests =>
    [
        .. Players.SelectMany(member =>
            new HelpList(member).Requests.Select(request => (Asker: member.Id, Request: request!.AsObject())))
            .Concat(Data["asked"].Members()
                .Select(request => (Asker: long.Parse(request.Key), Request: request.Value!.AsObject())))
            .Where(entry => IsOpen(entry.Request)),
    ];

    /// <summary>Returns the open requests of other members that the given member hasn't helped with yet.</summary>
    public List<(long Asker, JsonObject Request)> HelpRequestsFor(Player member) =>
        HelpRequests.FindAll(entry => entry.Asker != member.Id && entry.Request.Int($"helpers.{member.Id}") == 0);

    public void PushHelpBadge() => PushBadge(HelpBadge, member => HelpRequestsFor(member).Count);

    /// <summary>
    /// Counts the help for a request. If a player made the request and his work is still running, also shortens the
    /// work and tells him who helped.
    /// </summary>
    public void Help(LordSummary helper, long asker, JsonObject request)
    {
        request["current"] = request.Int("current") + 1;
        if (!helper.IsNpc)
            request.Set($"helpers.{helper.Id}", 1);
        if (asker >= Lords.FirstNpcId
            || new HelpList(Tx.GetPlayer(asker)).FindWork(request.Int("type"),
                request.Text("idu")) is not var (work, endKey))
            return;
        var end = Math.Max(Tx.Now, work.Long(endKey) - request.Long("share"));
        request["save_time"] = request.Long("save_time") + work.Long(endKey) - end;
        (work[endKey], request["end_time"]) = (end, end);
        var building = Tx.GetPlayer(asker).GetBuilding(request.Text("idu"));
        var info = new JsonObject
        {
            ["type"] = request.Int("type"), ["idu"] = request.Text("idu"), ["end_time"] = end, ["name"] = helper.Name,
            ["b_id"] = building.Text("build_id"), ["b_lv"] = building.Int("build_lv"),
            ["t_id"] = building.Text("tech_id"), ["t_lv"] = building.Int("tech_lv"),
        };
        Tx.Pushes.ToPlayer(
            asker, AckSysNoticeHelp, new JsonObject { ["msg"] = new JsonObject { ["info"] = info }.ToJsonString() });
    }

    /// <summary>
    /// Makes a random NPC member ask for help with his work. Returns false if every NPC member has an open request, or
    /// if there are enough of these requests.
    /// </summary>
    public bool TryAddNpcRequest()
    {
        var npcRequests = Data.GetOrAdd("asked");
        foreach (var (lord, _) in npcRequests.Where(pair =>
            !IsOpen(pair.Value!) || RankOf(long.Parse(pair.Key)) == AllianceRank.None).ToList())
            npcRequests.Remove(lord);
        var idle = Members.FindAll(member => member.IsNpc && !npcRequests.ContainsKey($"{member.Id}"));
        if (idle.Count == 0 || npcRequests.Count >= MaxNpcRequests)
            return false;
        var asker = Tx.Random.Pick(idle);
        var request = PickNpcWork(asker);
        request.Merge(new JsonObject
        {
            ["name"] = asker.Name, ["head"] = asker.Looks.Text("head"), ["end_time"] = Tx.Now + Calendar.SecondsPerHour,
            ["current"] = Tx.Random.Next(Rules.Int("help_num")), ["max"] = Rules.Int("help_num") + asker.Castle,
        });
        npcRequests[$"{asker.Id}"] = request;
        Tx.Scheduler.Schedule(nameof(EndHelpRequest), $"{Id}.{asker.Id}", request.Long("end_time"));
        return true;
    }

    [Scheduled]
    private static void EndHelpRequest(Transaction tx, string key) =>
        Find(tx, long.Parse(key.Split('.')[0]))?.PushHelpBadge();

    /// <summary>
    /// Returns random work for which an NPC lord could ask for help: upgrading a building, research, promoting soldiers
    /// or healing the wounded.
    /// </summary>
    private JsonObject PickNpcWork(LordSummary lord)
    {
        switch (Tx.Random.Next(6))
        {
            case 0:
                var technologies = Tx.Tables["kelda_technology"].SelectMany(static category => category.Value.Members())
                    .Select(tech => (Id: tech.Key, Level: StudiesFeature.MaxLevelAt(lord.Castle, tech.Value)))
                    .Where(tech => tech.Level > 0);
                var (tech, level) = Tx.Random.Pick(technologies.ToList());
                return new JsonObject { ["type"] = HelpList.Research, ["idu"] = "1", ["tech_id"] = tech,
                    ["tech_lv"] = level };
            case 1:
                var (soldier, row) = Tx.Random.Pick(Tx.Tables["soldier"]
                    .Where(kind =>
                        kind.Key.StartsWith('S') && kind.Value.Int("up_need_buildlv") <= lord.Castle).ToList());
                return new JsonObject { ["type"] = HelpList.Promotion, ["soldier_id"] = soldier,
                    ["soldier_lv"] = row.Int("grade") };
            case 2:
                return new JsonObject { ["type"] = HelpList.Healing, ["idu"] = "1" };
            default:
                // Leaves out the castle, because members can see that its level stays the same. A lord can have several
                // sawmills, quarries and farms.
                return new JsonObject
                {
                    ["type"] = HelpList.Building, ["idu"] = "1", ["build_id"] = Tx.Random.Pick(["B3", "B4", "B6"]),
                    ["lv"] = Tx.Random.Next(2, lord.Castle + 1),
                };
        }
    }

    private bool IsOpen(JsonNode request) =>
        request.Int("current") < request.Int("max") && request.Long("end_time") > Tx.Now;
}
