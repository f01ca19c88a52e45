using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Movra.Game;

namespace Movra.Shot;

/// <summary>Plausible data for screens, from the files that lie beside their templates.</summary>
internal sealed partial class Samples(string folder)
{
    /// <summary>What the throw-away player has besides the usual.</summary>
    public JsonObject Player => Read("player");

    /// <summary>The sample of one screen; empty when there is none.</summary>
    public Sample Of(string screen) => new(Read(screen));

    /// <summary>Adds the members of a tree to those of another, branch by branch.</summary>
    public static void Merge(JsonObject into, JsonObject? more)
    {
        foreach (var (key, value) in more ?? [])
        {
            if (value is JsonObject branch && into[key] is JsonObject known)
                Merge(known, branch);
            else
                into[key] = value?.DeepClone();
        }
    }

    private JsonObject Read(string name)
    {
        var file = Directory.EnumerateFiles(folder, name + ".json", SearchOption.AllDirectories).FirstOrDefault();
        try
        {
            return file != null ? JsonNode.Parse(Fill(File.ReadAllText(file)))!.AsObject() : [];
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            throw new InvalidDataException($"{file}: {e.Message}", e);
        }
    }

    private static string Fill(string json) => TextKey().Replace(TimeFromNow().Replace(json, Time), Text);

    private static string Text(Match match)
    {
        var words = match.Groups[1].Value.Split('|');
        return JsonSerializer.Serialize(
            string.Format(CultureInfo.InvariantCulture, Localization.Get(words[0]), words.AsSpan(1)));
    }

    private static string Time(Match match)
    {
        var seconds = match.Groups[1].Success ? int.Parse(match.Groups[1].Value, CultureInfo.InvariantCulture) : 0;
        var time = DeviceClock.Source.GetUtcNow().ToUnixTimeSeconds() + seconds;
        return (match.Groups[2].Success ? time * 1000 : time).ToString(CultureInfo.InvariantCulture);
    }

    [GeneratedRegex("""
        "now([+-][0-9]+)?( ms)?"(?!\s*:)
        """)]
    private static partial Regex TimeFromNow();

    [GeneratedRegex("\"@([^\"]+)\"")]
    private static partial Regex TextKey();
}
