using System.Text.Json;
using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// What a chat line carries besides its text: a shared report, a child that looks for a spouse, a wedding.
/// </summary>
internal static class ChatCard
{
    private const int MaxTextLength = 100;

    private static readonly Dictionary<string, (string[] Texts, string[] Numbers)> s_kinds = new()
    {
        ["emailShare"] = (["titleKey.key"], ["battle_id", "type"]),
        ["propose"] = (["OffspringId", "OffspringType", "OffspringName"], ["Qual", "o_s", "o_p", "Level", "Gender"]),
        ["wedding"] = (["OffspringId"], []),
    };

    /// <summary>
    /// The card with what belongs to its kind and nothing else; empty when it is none that every client can read.
    /// </summary>
    public static string Read(string json)
    {
        try
        {
            if (json == "" || JsonNode.Parse(json, null, JsonTrees.Strict) is not JsonObject told
                || !s_kinds.TryGetValue(told.Text("chatType"), out var fields))
                return "";
            var card = new JsonObject { ["chatType"] = told.Text("chatType") };
            foreach (var path in fields.Texts)
                if (told.At(path) != null)
                    card.Set(path,
                        told.Text(path) is { Length: <= MaxTextLength } text ? text.ReplaceLineEndings(" ") : "");
            foreach (var path in fields.Numbers)
                if (told.At(path) != null)
                    card.Set(path, told.Double(path) is var number && double.IsFinite(number) ? number : 0);
            return card.ToJsonString();
        }
        catch (Exception fault) when (fault is JsonException or InvalidOperationException)
        {
            return "";
        }
    }
}
