using System.Text.Json.Nodes;

namespace Movra.Server;

internal static class LordCards
{
    /// <summary>Returns the data of a lord that mails, friend lists and rankings show.</summary>
    public static JsonObject Card(this LordSummary lord) => new()
    {
        ["uidk"] = lord.Uidk, ["name"] = lord.Name, ["head"] = lord.Looks.Text("head"),
        ["p_head"] = lord.Looks.Int("p_head"),
    };

    /// <summary>Returns the country code of a lord's flag. NPCs use the flag of their alliance.</summary>
    public static string FlagCodeOf(this LordSummary lord, Transaction tx) =>
        lord.IsNpc
            ? Alliance.Find(tx, lord.AllianceId)?.Settings.Text("country_code") ?? ""
            : lord.Looks.Text("country_code");

    /// <summary>Whether a lord has blocked another. NPCs block nobody, so they needn't be loaded.</summary>
    public static bool HasBlocked(this LordSummary lord, Player other) => !lord.IsNpc
        && other.Tx.GetPlayer(lord.Id).Data["BlackList"] is JsonArray blocked
        && blocked.Any(entry => Player.IdOf(entry.Text("uid")) == other.Id);
}
