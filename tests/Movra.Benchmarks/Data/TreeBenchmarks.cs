/*
 * Compares JsonTree with JsonNode on the same login text, then compares writes to a small and a
 * large PropController. Run parses the text once with each library for the path reading, while the
 * parsing benchmarks parse it anew in each call. The two overloads of Visit walk the two kinds of
 * tree in the same way, and their counts end up in s_result.
 */
using System.Text.Json.Nodes;
using Movra.Engine;
using Movra.Game;

namespace Movra.Benchmarks.Data;

public static class TreeBenchmarks
{
    /// <summary>
    /// Collects results from the measured actions, so that their work has a visible effect and
    /// can't be dropped as unused.
    /// </summary>
    private static long s_result;

    public static void Run()
    {
        var text = LoginReply.Create();
        Console.WriteLine($"login reply of {text.Length / 1024} KB");
        var tree = JsonTree.Parse(text)!;
        var node = JsonNode.Parse(text)!;

        Benchmark.PrintRatio("parse, against JsonNode", () => JsonTree.Parse(text), () => JsonNode.Parse(text));
        Benchmark.PrintRatio("parse and visit all, against JsonNode", () => Visit(JsonTree.Parse(text)),
            () => Visit(JsonNode.Parse(text)));
        Benchmark.PrintRatio("read a four-part path, against JsonNode",
            () => s_result += tree.GetInt("info.user_info.score.G"),
            () => s_result += (int)node["info"]!["user_info"]!["score"]!["G"]!);
        CompareStores();
    }

    private static void CompareStores()
    {
        using var host = new GameHost();
        // Both calls of Write fill their stores before PrintRatio starts, so only the returned
        // actions are measured.
        Benchmark.PrintRatio(
            "write one path of a store with 100,000 members, against one with 100", Write(100_000), Write(100));

        static Action Write(int members)
        {
            var actor = new SceneObject("actor");
            actor.AddComponent<EventController>();
            var store = actor.AddComponent<PropController>();
            for (var i = 0; i < members; i++)
                store.SetInt($"bagView.item_list.{i}", i, false);
            var count = 0;
            store.SetPropertyChangeEventListener("bagView.item_list.7", null, _ => s_result++);
            // The counter makes each write differ from the one before: the first puts 0 in place
            // of the 7 stored above.
            return () => store.UpdatePropertySet(new JsonTree { ["bagView.item_list.7"] = count++ });
        }
    }

    /// <summary>
    /// The static type of the argument selects the overload. A JsonNode passed as an object would
    /// end up here and count as a single value.
    /// </summary>
    private static void Visit(object? value)
    {
        s_result++;
        if (value is JsonTree tree)
        {
            foreach (var (_, member) in tree)
                Visit(member);
        }
        else if (value is Movra.Game.JsonArray list)
        {
            foreach (var element in list)
                Visit(element);
        }
    }

    private static void Visit(JsonNode? value)
    {
        s_result++;
        if (value is JsonObject tree)
        {
            foreach (var (_, member) in tree)
                Visit(member);
        }
        else if (value is System.Text.Json.Nodes.JsonArray list)
        {
            foreach (var element in list)
                Visit(element);
        }
    }
}
