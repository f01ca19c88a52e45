using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>Pushes every cell that a transaction has changed to the clients that look at it.</summary>
internal sealed class MapFeature : Feature
{
    private const int Burning = 2;

    // Runs after all features whose BeforeCommit may change the map.
    public override int Order => 1000;

    public override void Summarize(Player player, JsonObject looks)
    {
        if (SignsOf(player) is { Count: > 0 } signs)
            looks["signs"] = signs;
    }

    public override void BeforeCommit(Transaction tx)
    {
        foreach (var player in tx.Players)
        {
            var appearance = $"{player.Name} {player.Data.Int("lord.titleId")} {SignsOf(player).ToJsonString()}";
            if (player.ServerData.Text("map_look") is var previous && previous != appearance && previous != "")
                tx.Cells.MarkChanged(player.Place);
            player.ServerData["map_look"] = appearance;
        }

        var watched = tx.Services.Sockets.Connections.Select(socket => socket.WatchedArea).OfType<Area>().ToList();
        foreach (var (k, x, y) in tx.Cells.Changed.Where(at =>
            watched.Exists(area => area.Contains(at.Kingdom, at.X, at.Y))).ToList())
        {
            var record = new CellViews(tx).GetRecord(tx.Cells.At(new Place(k, x, y)));
            tx.Pushes.ToWatchers(k, x, y, AckMapCellInfoSync, new JsonObject { ["mapCellData"] = record });
        }
    }

    /// <summary>Returns the signs that clients show over a castle on the map.</summary>
    private static JsonObject SignsOf(Player player)
    {
        var signs = new JsonObject();
        foreach (var (sign, buff) in ((string, string)[])[("shield", "10_shield"), ("peace", "10_peace_condition")])
            if (player.TimedBuff(buff) > 0)
                signs[sign] = player.Data.At("time_buff." + buff)!.AsArray()
                    .Max(entry => entry.Long("endTime")).ToString();
        if (player.Data.Int("wall_data.wall_info.fire_type") == Burning)
            signs["attack"] = Burning.ToString();
        if (player.Data.Int("jail_num") is > 0 and var prisoners)
            signs["jail"] = prisoners.ToString();
        if (Hallows.WornBy(player) is { } hallow)
            signs["hallowId"] = hallow;
        if (player.Data.Text("lord.signature") is { Length: > 0 } signature)
            signs["signature"] = signature;
        return signs;
    }
}
