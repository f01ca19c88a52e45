using System.Text.Json.Nodes;

namespace Movra.Game.Tests.Net;

using JsonArray = System.Text.Json.Nodes.JsonArray;

/// <summary>
/// Changes a few values in the server's messages, as a newer, older or broken server might. The changes depend on the
/// seed, the screen, and how many messages of the same kind came before, but not on timing.
/// </summary>
internal sealed class ReplyFuzzer(int seed)
{
    private static readonly string[] s_oddTexts = ["abc", "", "nobody_99", "[url=x][FF0000][b]{0}{9}", new('w', 400),
        "a.b.c", "-1", "狼\t\\"];

    private readonly Lock _lock = new();
    private readonly Dictionary<string, int> _messageCounts = [];
    private string _screen = "";
    private Random _random = new(seed);

    /// <summary>The last changes, for reports.</summary>
    public Queue<string> Changes { get; } = new();

    public void BeginScreen(string screen)
    {
        lock (_lock)
        {
            _screen = screen;
            _messageCounts.Clear();
            Changes.Clear();
        }
    }

    public void ChangeMessage(string name, JsonObject message)
    {
        lock (_lock)
        {
            var count = _messageCounts[name] = _messageCounts.GetValueOrDefault(name) + 1;
            _random = new Random($"{_screen} {name} {count}".Aggregate(seed, (hash, letter) => hash * 31 + letter));
            // Never changes replies to the login and to pings, because every test needs them. Leaves a third of the
            // other messages as they are.
            if (name is "IndexAction.index" or "AckGateHeartbeat" || _random.Next(3) == 0)
                return;
            var branch = message["info"] as JsonObject ?? message;
            for (var changes = _random.Next(1, 5); changes > 0; changes--)
                ChangeOneValue(name, branch);
        }
    }

    private void ChangeOneValue(string name, JsonNode branch)
    {
        while (true)
        {
            List<JsonNode?> members = branch is JsonObject o
                ? [.. o.Select(member => member.Value)]
                : [.. branch.AsArray()];
            if (members.Count == 0)
                return;
            var index = _random.Next(members.Count);
            if (members[index] is JsonObject or JsonArray && _random.Next(8) > 0)
            {
                branch = members[index]!;
                continue;
            }
            RecordChange($"{name} {branch.GetPath()} {index}");
            Corrupt(branch, index);
            return;
        }
    }

    private void Corrupt(JsonNode branch, int index)
    {
        var changeType = _random.Next(4);
        if (branch is JsonArray list)
        {
            if (changeType == 0)
                list.RemoveAt(index);
            else
                list[index] = RandomValue();
            return;
        }
        var members = branch.AsObject();
        var key = members.ElementAt(index).Key;
        // A wrong "uidk" would prevent the login.
        if (key == "uidk")
            return;
        RecordChange(key);
        if (changeType == 0)
            members.Remove(key);
        else if (changeType == 1 && members[key]?.DeepClone() is var value)
            (_, members["nobody_99"]) = (members.Remove(key), value);
        else
            members[key] = RandomValue();
    }

    private JsonNode? RandomValue() => _random.Next(12) switch
    {
        0 => null,
        1 => new JsonObject(),
        2 => new JsonObject { ["a"] = 1 },
        3 => new JsonArray(),
        4 => new JsonArray(null, 1, "x"),
        5 => int.MaxValue,
        6 => -1,
        7 => 1e300,
        8 => _random.Next(2) == 0,
        _ => s_oddTexts[_random.Next(s_oddTexts.Length)],
    };

    private void RecordChange(string change)
    {
        Changes.Enqueue(change);
        if (Changes.Count > 60)
            Changes.Dequeue();
    }
}
