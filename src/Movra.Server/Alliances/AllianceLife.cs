using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Makes NPC lords join players' alliances and take part in them. Also gives officers the buffs of their titles, and
/// adds data to the records of alliances.
/// </summary>
internal sealed class AllianceLife : Feature
{
    private const int InitialRequests = 3, MaxMembersToMerge = 20, MaxDistanceToLeader = 50,
        MinRecommendationCastle = 5;

    /// <summary>NPC lords stop applying to an alliance once this many applications are waiting.</summary>
    private const int MaxApplications = 10;

    /// <summary>
    /// The minimum number of seconds between two requests for help that NPC lords make because a player connects.
    /// </summary>
    private const int MinRequestInterval = 1800;

    public override void InitializeWorld(Transaction tx)
    {
        foreach (var alliance in tx.Sql.Column<long>("SELECT id FROM alliances WHERE leader >= @0",
            Lords.FirstNpcId)
            .Select(id => Alliance.Find(tx, id)!))
        {
            var settings = alliance.Settings;
            (settings["outer_message"], settings["inner_message"]) =
                (PickText(tx, "outer", alliance.Id), PickText(tx, "inner", alliance.Id));
            settings["country_code"] = PickText(tx, "flags", alliance.Id);
            settings["merge_open"] = tx.Sql.Value<long>("SELECT COUNT(*) FROM lords WHERE alliance = @0",
                alliance.Id) <= MaxMembersToMerge ? 1 : 0;
            // Welcomes members with a different text from the one in the notice.
            alliance.Post(tx.Lords.Find(alliance.LeaderId)!, PickText(tx, "inner", alliance.Id + 1));
        }
    }

    public override void OnJoined(Player player, Alliance alliance)
    {
        // Subtracts the help that the player has already given today, so that changing alliances doesn't bring him more
        // requests.
        for (var i = player.GetTally(Deed.Help, "", player.Today); i < InitialRequests && !player.IsNpc; i++)
            alliance.TryAddNpcRequest();
        if (alliance.Vote is not null)
            player.PushProperty("impeachView", alliance.ImpeachView(player));
    }

    public override void OnDissolved(Alliance alliance)
    {
        if (alliance.Proposal is not null)
            alliance.DropProposal("cancel_time");
        foreach (var id in alliance.Tx.Sql.Column<long>(
            "SELECT id FROM alliances WHERE data ->> '$.proposal.to' = @0", alliance.Id))
            if (Alliance.Find(alliance.Tx, id) is { } other && other.ProposalTo(alliance) != null)
                other.DropProposal("refuse_time");
    }

    public override void OnConnected(Player player)
    {
        if (player.ServerData.Long("next_plea") > player.Now || player.Alliance is not { } alliance
            || alliance.HelpRequestsFor(player).Count > 0 || !alliance.TryAddNpcRequest())
            return;
        player.ServerData["next_plea"] = player.Now + MinRequestInterval;
        alliance.PushHelpBadge();
    }

    public override IEnumerable<JsonObject?> Buffs(Player player)
    {
        if (player.Alliance?.TitleOf(player.Id) is not { } title)
            yield break;
        foreach (var (_, entry) in player.Tables["union_title"][$"{title}"].Members())
            foreach (var (effect, value) in entry.At("effect_show").Members())
                yield return new JsonObject { [$"{entry.Int("target_f")}_{effect}"] = value!.DeepClone() };
    }

    public override void AddLoginData(Player player, JsonObject data)
    {
        if (player.Alliance is { Vote: not null } alliance)
            data["impeachView"] = alliance.ImpeachView(player);
        if (!player.HasAlliance && player.FinishedLevel(Player.CastleSlot) >= MinRecommendationCastle
            && FindOpenAlliance(player) is { } recommended)
            data["recommend_group"] = recommended.GetRecord();
    }

    public override void Describe(Alliance alliance, Player? member, JsonObject record)
    {
        var leaderPlace = alliance.Tx.Lords.Find(alliance.LeaderId)!.Place;
        record["cKid"] = leaderPlace.Kingdom;
        if (member is null)
            return;
        var isNearLeader = member.Place.Kingdom == leaderPlace.Kingdom
            && Math.Max(Math.Abs(member.Place.X - leaderPlace.X), Math.Abs(member.Place.Y - leaderPlace.Y))
                <= MaxDistanceToLeader;
        // While "first_move_city" is 0, clients advise the member to move closer to his leader. That is pointless while
        // either castle is abroad, because castles return home by themselves.
        var isAnyAbroad = member.IsAbroad || leaderPlace.Kingdom != alliance.Kingdom;
        // Stays 0 for the leader, because the alliance's page shows its introduction only while the value is 0.
        record["first_move_city"] = (isNearLeader || isAnyAbroad) && member.Id != alliance.LeaderId ? 1 : 0;
        (record["group_gold"], record["group_gold_cur"]) = (member.AllianceCoins, new HelpList(member).CoinsToday);
        record["group_gold_max"] = member.Tables["kelda_rule"].Long("help_coins_max");
        record["reset_time"] = Calendar.DayStart(member.Now) + Calendar.SecondsPerDay;
        record.Set("tipNum.help", alliance.HelpRequestsFor(member).Count);
        record.Set("tipNum.join", alliance.GetApplicationCount(member));
        record.Set("tipNum.message", alliance.GetUnreadCount(member));
    }

    /// <summary>
    /// Makes a random NPC lord without an alliance join this one, or apply if joining requires approval. Returns false
    /// if the alliance can't take anybody or if there is no suitable lord.
    /// </summary>
    public static bool TryRecruitOne(Alliance alliance)
    {
        var tx = alliance.Tx;
        var needsApproval = alliance.Settings.Int("wait") == 1;
        if (alliance.IsFull || needsApproval && alliance.Applications.Count >= MaxApplications || NpcActivities.PickNpc(
            tx, "alliance = 0 AND kingdom = @0 AND power >= @1", alliance.Kingdom,
            alliance.Settings.Long("power_limit"))
            is not { } lord)
            return false;
        if (needsApproval)
            alliance.Apply(tx.GetPlayer(lord.Id));
        else
            alliance.Admit(tx.GetPlayer(lord.Id));
        return true;
    }

    /// <summary>
    /// Makes the given number of NPC lords join or apply, one after the other, because the alliance is new or has
    /// called for members. They come in addition to those still expected from an earlier call.
    /// </summary>
    public static void StartRecruiting(Alliance alliance, int lords)
    {
        var isRecruiting = alliance.Tx.Scheduler.TimeOf(nameof(NextRecruit), alliance.Id) > 0;
        alliance.Data["recruits"] = lords + (isRecruiting ? alliance.Data.Int("recruits") : 0);
        NpcActivities.ScheduleReaction(alliance.Tx, nameof(NextRecruit), alliance.Id);
    }

    /// <summary>
    /// Returns the strongest alliance in the player's home kingdom that would admit him at once; null if there is none.
    /// </summary>
    private static Alliance? FindOpenAlliance(Player player) => Rankings
        .Page(player.Tx, RankingQuery.OfAlliances("power", player.Home.Kingdom), 0, int.MaxValue)
        .Select(standing => Alliance.Find(player.Tx, standing.ParticipantId)!)
            .FirstOrDefault(alliance => !alliance.IsFull
            && alliance.Settings.Int("wait") == 0
            && alliance.Settings.Long("power_limit") <= player.Data.Long("lord.sword"));

    [Scheduled]
    private static void NextRecruit(Transaction tx, string id)
    {
        if (Alliance.Find(tx, long.Parse(id)) is { } alliance && TryRecruitOne(alliance)
            && alliance.Data.Int("recruits") is > 1 and var left)
            StartRecruiting(alliance, left - 1);
    }

    [NpcActivity]
    private static bool ApplyToAlliance(Player player) => player.AllianceRank >= AllianceRank.R4
        && TryRecruitOne(player.Alliance!);

    [NpcActivity]
    private static bool AskAllyForHelp(Player player)
    {
        if (player.Alliance is not { } alliance || !alliance.TryAddNpcRequest())
            return false;
        alliance.PushHelpBadge();
        return true;
    }

    [NpcActivity]
    private static bool CallVoteOnLeader(Player player)
    {
        // Leaves it to a player of rank R3 or higher to call the vote himself.
        if (player.Alliance is not { CanImpeach: true } alliance || player.AllianceRank >= AllianceRank.R3
            || alliance.Members.Find(lord =>
                lord.IsNpc && alliance.RankOf(lord.Id) == AllianceRank.R4 && player.Tx.Lords.IsOnline(lord))
                is not { } caller)
            return false;
        alliance.Impeach(caller.Id);
        return true;
    }

    [NpcActivity]
    private static bool WriteOnBoard(Player player)
    {
        if (player.Alliance is not { } alliance
            || (alliance.MessageBoard is [.., var last] && last.Long("time") > player.Now - Calendar.SecondsPerDay)
            || NpcActivities.PickNpc(
                player.Tx, "alliance NOT IN (0, @1) AND kingdom = @0", alliance.Kingdom, alliance.Id)
                is not { } author)
            return false;
        alliance.Post(author, PickText(player.Tx, "board", author.Id));
        return true;
    }

    private static string PickText(Transaction tx, string kind, long id)
    {
        var all = tx.Tables["alliance_talk"][kind]!.AsArray();
        var text = all[(int)(id % all.Count)];
        return $"{(text is JsonArray translations ? translations[0] : text)}";
    }
}
