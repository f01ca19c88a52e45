using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>What seeded lords do in and with a player's alliance, and what each member sees of it.</summary>
internal sealed class AllianceLife : Feature
{
    private const int FirstRequests = 3, SmallEnoughToMerge = 20, CampReach = 40, RecommendedFrom = 5;

    /// <summary>A list that nobody answers grows no longer than this by itself.</summary>
    private const int MaxApplications = 10;

    /// <summary>Connecting anew brings no further request for so many seconds.</summary>
    private const int PleaAtConnection = 1800;

    public override void InitializeWorld(Transaction tx)
    {
        foreach (var alliance in tx.Sql.Column<long>("SELECT id FROM alliances WHERE leader >= @0",
            Lords.FirstNpcId)
            .Select(id => Alliance.Find(tx, id)!))
        {
            var settings = alliance.Settings;
            (settings["outer_message"], settings["inner_message"]) =
                (Words(tx, "outer", alliance.Id), Words(tx, "inner", alliance.Id));
            settings["country_code"] = Words(tx, "flags", alliance.Id);
            settings["merge_open"] = tx.Sql.Value<long>("SELECT COUNT(*) FROM lords WHERE alliance = @0",
                alliance.Id) <= SmallEnoughToMerge ? 1 : 0;
            alliance.Post(tx.Lords.Find(alliance.Leader)!, Words(tx, "board", alliance.Id));
        }
    }

    public override void OnJoined(Player player, Alliance alliance)
    {
        // Whoever goes from one alliance to the next finds no more to do than one who stays.
        for (var i = player.Tally(Deed.Help, "", player.Today); i < FirstRequests && !player.IsNpc; i++)
            alliance.AskAsNpc();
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
            || alliance.HelpRequestsFor(player).Count > 0 || !alliance.AskAsNpc())
            return;
        player.ServerData["next_plea"] = player.Now + PleaAtConnection;
        alliance.TipHelp();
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
        if (!player.HasAlliance && player.FinishedLevel(Player.CastleSlot) >= RecommendedFrom
            && OpenTo(player) is { } open)
            data["recommend_group"] = open.Record();
    }

    public override void Describe(Alliance alliance, Player? member, JsonObject record)
    {
        var camp = alliance.Tx.Lords.Find(alliance.Leader)!.Place;
        record["cKid"] = camp.Kingdom;
        if (member is null)
            return;
        var isInCamp = member.Place.Kingdom == camp.Kingdom
            && Math.Max(Math.Abs(member.Place.X - camp.X), Math.Abs(member.Place.Y - camp.Y)) <= CampReach;
        // The camp is where the leader lives: he has moved to nobody, and his page still has to greet him.
        record["first_move_city"] = isInCamp && member.Id != alliance.Leader ? 1 : 0;
        (record["group_gold"], record["group_gold_cur"]) = (member.AllianceCoins, new HelpList(member).CoinsToday);
        record["group_gold_max"] = member.Tables["kelda_rule"].Long("help_coins_max");
        record["reset_time"] = Calendar.DayStart(member.Now) + Calendar.Day;
        record.Set("tipNum.help", alliance.HelpRequestsFor(member).Count);
        record.Set("tipNum.join", alliance.ApplicationsFor(member));
        record.Set("tipNum.message", alliance.UnreadBy(member));
    }

    /// <summary>A seeded lord without an alliance joins it, or applies; false when none can.</summary>
    public static bool Attract(Alliance alliance)
    {
        var tx = alliance.Tx;
        var isGated = alliance.Settings.Int("wait") == 1;
        if (alliance.IsFull || isGated && alliance.Applications.Count >= MaxApplications || NpcActivities.PickNpc(
            tx, "alliance = 0 AND kingdom = @0 AND power >= @1", alliance.Kingdom,
            alliance.Settings.Long("power_limit"))
            is not { } lord)
            return false;
        if (isGated)
            alliance.Apply(tx.PlayerOf(lord.Id));
        else
            alliance.Admit(tx.PlayerOf(lord.Id));
        return true;
    }

    /// <summary>Lords answer a founding or a call for members, one after the other.</summary>
    public static void Recruit(Alliance alliance, int lords)
    {
        alliance.Data["recruits"] = lords;
        NpcActivities.ScheduleReaction(alliance.Tx, nameof(NextRecruit), alliance.Id);
    }

    /// <summary>The strongest alliance that would take him at once.</summary>
    private static Alliance? OpenTo(Player player) => Rankings
        .Page(player.Tx, RankingQuery.OfAlliances("power", player.Home.Kingdom), 0, int.MaxValue)
        .Select(standing => Alliance.Find(player.Tx, standing.ParticipantId)!)
            .FirstOrDefault(alliance => !alliance.IsFull
            && alliance.Settings.Int("wait") == 0
            && alliance.Settings.Long("power_limit") <= player.Data.Long("lord.sword"));

    [Scheduled]
    private static void NextRecruit(Transaction tx, string id)
    {
        if (Alliance.Find(tx, long.Parse(id)) is { } alliance && Attract(alliance)
            && alliance.Data.Int("recruits") is > 1 and var left)
            Recruit(alliance, left - 1);
    }

    [NpcActivity]
    private static bool ApplyToAlliance(Player player) => player.Rank >= Rank.R4 && Attract(player.Alliance!);

    [NpcActivity]
    private static bool AskAllyForHelp(Player player)
    {
        if (player.Alliance is not { } alliance || !alliance.AskAsNpc())
            return false;
        alliance.TipHelp();
        return true;
    }

    [NpcActivity]
    private static bool CallVoteOnLeader(Player player)
    {
        // An officer who plays gets the first chance.
        if (player.Alliance is not { CanImpeach: true } alliance || player.Rank >= Rank.R3
            || alliance.Members.Find(lord =>
                lord.IsNpc && alliance.RankOf(lord.Id) == Rank.R4 && player.Tx.Lords.IsOnline(lord))
                is not { } caller)
            return false;
        alliance.Impeach(caller.Id);
        return true;
    }

    [NpcActivity]
    private static bool WriteOnBoard(Player player)
    {
        if (player.Alliance is not { } alliance
            || (alliance.Board is [.., var last] && last.Long("time") > player.Now - Calendar.Day)
            || NpcActivities.PickNpc(player.Tx, "alliance <> 0 AND kingdom = @0", alliance.Kingdom) is not { } author)
            return false;
        alliance.Post(author, Words(player.Tx, "board", author.Id));
        return true;
    }

    private static string Words(Transaction tx, string kind, long who) =>
        tx.Tables["alliance_talk"][kind]!.AsArray() is var all ? $"{all[(int)(who % all.Count)]}" : "";
}
