using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Movra.Game;

namespace Movra.Shot;

/// <summary>
/// Reads the samples, which contain believable data for screens, from the files beside the templates.
/// </summary>
internal sealed partial class Samples(string folder)
{
    /// <summary>The data from "player.json", which is added to that of a new player.</summary>
    public JsonObject Player => Read("player");

    /// <summary>Returns the sample of a screen, which is empty if the screen has no sample file.</summary>
    public Sample Load(string screen) => new(Read(screen));

    /// <summary>Merges the members of a tree into another tree, at all levels.</summary>
    public static void Merge(JsonObject target, JsonObject? additions)
    {
        foreach (var (key, value) in additions ?? [])
        {
            if (value is JsonObject branch && target[key] is JsonObject existing)
                Merge(existing, branch);
            else
                target[key] = value?.DeepClone();
        }
    }

    private JsonObject Read(string name)
    {
        var file = Directory.EnumerateFiles(folder, name + ".json", SearchOption.AllDirectories).FirstOrDefault();
        try
        {
            return file != null ? JsonNode.Parse(ReplacePlaceholders(File.ReadAllText(file)))!.AsObject() : [];
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            throw new InvalidDataException($"{file}: {e.Message}", e);
        }
    }

    private static string ReplacePlaceholders(string json) =>
        TextKeyRegex().Replace(TimeRegex().Replace(json, FormatTime), FormatText);

    private static string FormatText(Match match)
    {
        var words = match.Groups[1].Value.Split('|');
        return JsonSerializer.Serialize(
            string.Format(CultureInfo.InvariantCulture, Localization.Get(words[0]), words.AsSpan(1)));
    }

    private static string FormatTime(Match match)
    {
        var seconds = match.Groups[1].Success ? int.Parse(match.Groups[1].Value, CultureInfo.InvariantCulture) : 0;
        var time = DeviceClock.Source.GetUtcNow().ToUnixTimeSeconds() + seconds;
        return (match.Groups[2].Success ? time * 1000 : time).ToString(CultureInfo.InvariantCulture);
    }

    [GeneratedRegex("""
        "now([+-][0-9]+)?( ms)?"(?!\s*:)
        """)]
    private static partial Regex TimeRegex();

    [GeneratedRegex("\"@([^\"]+)\"")]
    private static partial Regex TextKeyRegex();
}
