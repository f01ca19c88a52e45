using System.Text.Json.Nodes;

namespace Movra.Server;

internal static class LordCards
{
    /// <summary>What letters, friend lists and rankings show of a lord.</summary>
    public static JsonObject Card(this LordSummary lord) => new()
    {
        ["uidk"] = lord.Uidk, ["name"] = lord.Name, ["head"] = lord.Looks.Text("head"),
        ["p_head"] = lord.Looks.Int("p_head"),
    };

    /// <summary>The code of his flag. Seeded lords fly that of their alliance.</summary>
    public static string CountryIn(this LordSummary lord, Transaction tx) =>
        lord.IsNpc
            ? Alliance.Find(tx, lord.Alliance)?.Settings.Text("country_code") ?? ""
            : lord.Looks.Text("country_code");

    /// <summary>Seeded lords block nobody, and aren't loaded to be asked.</summary>
    public static bool HasBlocked(this LordSummary lord, Player other) => !lord.IsNpc
        && other.Tx.PlayerOf(lord.Id).Data["BlackList"] is JsonArray blocked
        && blocked.Any(entry => Player.IdOf(entry.Text("uid")) == other.Id);
}
