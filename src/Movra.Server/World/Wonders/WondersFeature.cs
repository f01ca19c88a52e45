using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

internal sealed class WondersFeature : Feature
{
    // After the rallies, which may take a wonder, and before the marches are told of.
    public override int Order => 810;

    /// <summary>
    /// Seeded alliances hold every other wonder, each the nearest one's, and one of them rules. The greatest holds
    /// none: players who begin in it have them all to win.
    /// </summary>
    public override void Found(Turn turn)
    {
        foreach (var kingdom in turn.Tables["kingdoms"].Where(row => row.Value.Int("ancient") == 0)
            .Select(row => int.Parse(row.Key)))
        {
            var leaders = Rankings.Page(turn, Ranking.OfAlliances("power", kingdom), 0, int.MaxValue).Skip(1)
                .Select(standing => turn.Lords.Find(Alliance.Find(turn, standing.Who)!.Leader)!)
                .Where(lord => lord.IsSeeded).ToList();
            foreach (var wonder in Wonder.AllOf(turn, kingdom).Where(wonder => int.Parse(wonder.Id) % 2 == 0))
            {
                var isGreat = wonder.Type == WonderType.Great;
                if (leaders.MinBy(lord =>
                    isGreat ? -lord.Power : CellViews.Distance(lord.Place, wonder.Place)) is not { } leader)
                    break;
                wonder.Endow(Alliance.Find(turn, leader.Alliance)!);
                if (!isGreat)
                    continue;
                leader.Looks["titleId"] = Throne.KingsTitle;
                turn.Lords.Write(leader);
                Throne.Begin(turn, leader);
            }
        }
    }

    public override void Stage(Player player, JsonObject recipe)
    {
        var turn = player.Turn;
        var king = Throne.KingOf(player.Turn, player.Place.Kingdom);
        if (king == player.Id)
            player.Data.Set("lord.titleId", Throne.KingsTitle);
        if (recipe.Int("king") == 0 || king < Lords.FirstSeeded || !player.HasAlliance)
            return;
        Wonder.Find(turn, player.Place.Kingdom, Wonder.GreatOne)!.Hand(player.AllianceId, player.Id);
        Throne.Crown(player);
    }

    /// <summary>A wonder's buffs rest while it is fought for.</summary>
    public override void CatchUp(Player player)
    {
        var open = string.Join(
            ' ', player.Tables["wonders"].Select(row => player.Turn.Calendar.Running(row.Value.Text("calendar"))?.Id));
        if (!player.HasAlliance || player.Own.Text("wonders_open") == open)
            return;
        player.Own["wonders_open"] = open;
        if (Wonder.HeldBy(player.Turn, player.AllianceId).Count > 0)
            player.Recount();
    }

    public override IEnumerable<long> Ends(Player player) =>
        Wonder.HeldBy(player.Turn, player.AllianceId).Count == 0 ? [] :
            from row in player.Tables["wonders"]
            let name = row.Value.Text("calendar")
            from time in (long[])[player.Turn.Calendar.Running(name)?.End ?? 0,
                player.Turn.Calendar.Next(name)?.Start ?? 0]
            select time;

    public override IEnumerable<JsonObject?> Buffs(Player player) =>
        Wonder.Serving(player).SelectMany(wonder => wonder.Buffs);

    public override void Describe(Alliance alliance, Player? member, JsonObject record) =>
        record["wonder"] = new JsonArray(
            [.. Wonder.HeldBy(alliance.Turn, alliance.Id).Select(wonder => wonder.Entry())]);

    /// <summary>What a merger has given to the heir is still guarded.</summary>
    public override void OnLeaving(Player player, Alliance alliance)
    {
        player.Turn.Marches.Of(player.Id).FindAll(march =>
            march.Kind is GuardWonderMarch && player.Turn.Cells.At(march.Target).Alliance == alliance.Id)
            .ForEach(player.Turn.Marches.SendHome);
        Wonder.HeldBy(player.Turn, alliance.Id).FindAll(wonder => wonder.HolderLord == player.Id)
            .ForEach(wonder => wonder.Lead(alliance.Leader));
    }

    public override void OnMerging(Alliance alliance, Alliance heir) =>
        Wonder.HeldBy(alliance.Turn, alliance.Id).ForEach(wonder => wonder.Pass(heir.Id));

    public override void OnDissolved(Alliance alliance) =>
        Wonder.HeldBy(alliance.Turn, alliance.Id).ForEach(wonder => wonder.Hand(0, 0));

    public override void EndTurn(Turn turn)
    {
        foreach (var armies in turn.Held<March>().Where(march => march.HasChanged && march.Kind is GuardWonderMarch)
            .GroupBy(march => march.Target).ToList())
        {
            var wonder = Wonder.Of(turn, turn.Cells.At(armies.Key));
            wonder.CloseRanks();
            // Those whom a rival has driven out hear of it, too.
            foreach (var alliance in armies.Select(march => march.Lord.AllianceId).Append(wonder.Holder).Distinct())
                turn.Pushes.ToAlliance(alliance, AckWonderDataSync, new JsonObject
                {
                    ["k"] = armies.Key.Kingdom, ["wonderId"] = wonder.Id, ["gid"] = $"{wonder.Holder}",
                    ["state"] = wonder.IsOpen ? 1 : 0,
                });
        }
    }
}
