using System.Text.Json;
using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The data that a chat line can contain besides its text: a shared report, a child that looks for a spouse, or a
/// wedding.
/// </summary>
internal static class ChatCard
{
    private const int MaxTextLength = 100;

    private static readonly Dictionary<string, (string[] Texts, string[] Numbers)> s_fieldsByKind = new()
    {
        ["emailShare"] = (["titleKey.key"], ["battle_id", "type"]),
        ["propose"] = (["OffspringId", "OffspringType", "OffspringName"], ["Qual", "o_s", "o_p", "Level", "Gender"]),
        ["wedding"] = (["OffspringId"], []),
    };

    /// <summary>
    /// Returns a card with only the fields that its kind allows; empty if the kind is unknown or the JSON is invalid.
    /// </summary>
    public static string Sanitize(string json)
    {
        try
        {
            if (json == "" || JsonNode.Parse(json, null, JsonTrees.Strict) is not JsonObject received
                || !s_fieldsByKind.TryGetValue(received.Text("chatType"), out var fields))
                return "";
            var card = new JsonObject { ["chatType"] = received.Text("chatType") };
            foreach (var path in fields.Texts)
                if (received.At(path) != null)
                    card.Set(path,
                        received.Text(path) is { Length: <= MaxTextLength } text ? text.ReplaceLineEndings(" ") : "");
            foreach (var path in fields.Numbers)
                if (received.At(path) != null)
                    card.Set(path, received.Double(path) is var number && double.IsFinite(number) ? number : 0);
            return card.ToJsonString();
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException)
        {
            return "";
        }
    }
}
