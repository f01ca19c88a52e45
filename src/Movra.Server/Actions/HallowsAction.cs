using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed class HallowsAction : GameAction
{
    public void equipHallows()
    {
        Hallows.Wear(Player, Form.Id("id"));
        foreach (var (key, value) in Player.Data.Tree("lord.hallows")!)
            Reply[key] = value?.DeepClone();
    }

    public void hallowsList()
    {
        var holders = Hallows.HoldersIn(Tx, Player.Home.Kingdom);
        var list = new JsonArray();
        foreach (var (id, _) in holders)
        {
            if (Tx.Lords.Find(holders.Long(id)) is not { } lord)
                continue;
            list.Add(new JsonObject
            {
                ["id"] = id, ["owner"] = lord.Uidk, ["u_n"] = lord.Name,
                ["g_n"] = Alliance.Find(Tx, lord.AllianceId)?.Tag ?? "",
                ["pos"] = new JsonObject { ["k"] = lord.Place.Kingdom, ["x"] = lord.Place.X, ["y"] = lord.Place.Y },
            });
        }
        Reply["list"] = list;
        Reply["unowned_list"] =
            new JsonArray(
                [.. Tables["hallows"].Where(row => !holders.ContainsKey(row.Key)).Select(row => (JsonNode)row.Key)]);
    }
}
