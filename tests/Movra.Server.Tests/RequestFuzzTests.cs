using System.Collections;
using System.Reflection;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.Logging.Abstractions;
using Microsoft.Extensions.Primitives;
using Movra.Protocol;

namespace Movra.Server.Tests;

/// <summary>Sends every action and socket message with random values, always as the same player.</summary>
public class RequestFuzzTests
{
    private const int Rounds = 2;

    private static readonly string[] s_values =
    [
        "", "0", "1", "2", "3", "100", "-1", "-2147483648", "2147483647", "1e30", "a.b", "1_1", "1000001_1", "H1",
        "S11", "SPD1",
        "null", "[null]", "[1,2]", "{}", """{"1":{"heroidu":"H1","hero_pos":1}}""", """{"S11":1,"SPD1":1}""",
        """{"S11":-1}""",
        """{"lord":3,"soldier":{"S11":1}}""", """{"soldier":[{"k":"S11","v":"5"}]}""", """[{"k":"R","v":"5"}]""",
    ];

    [Fact]
    public async Task Random_requests_are_refused_or_handled_and_leave_valid_data()
    {
        await using var game = await TestGame.Start("""{"bagView":{"item_list":{"SPD1":9}}}""", startingState: "late");
        var (random, errors) = (new Random(1), new List<string>());
        for (var round = 0; round < Rounds; round++)
            foreach (var (name, send) in GetActions().Concat(GetMessages()))
            {
                var form = new RandomForm(random);
                try
                {
                    game.InTransaction(tx =>
                    {
                        send(tx, form);
                        AssertValid(tx.GetPlayer(1));
                    });
                }
                catch (RefusalException)
                {
                }
                catch (Exception exception)
                {
                    errors.Add($"{name}({form}): {exception}");
                }
            }
        Expect.None(errors);
    }

    private static IEnumerable<(string Name, Action<Transaction, RandomForm> Send)> GetActions() =>
        from type in typeof(GameAction).Assembly.GetTypes()
        where type.IsSubclassOf(typeof(GameAction)) && !type.IsAbstract
        from method in type.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly)
        let name = $"{type.Name}.{method.Name}"
        let entry = ActionTable.Get(name)
        select (name, (Action<Transaction, RandomForm>)((tx, form) =>
        {
            var action = entry.Create();
            action.Initialize(
                tx, new ActionForm(form, QueryCollection.Empty), entry.IsAnonymous
                ? null : tx.GetPlayer(1).RecordRequest());
            entry.Run(action);
        }));

    private static IEnumerable<(string Name, Action<Transaction, RandomForm> Send)> GetMessages()
    {
        var connection =
            new SocketConnection(null!, null!, new LoopbackOptions(), NullLogger.Instance) { PlayerId = 1 };
        return from message in SocketMessages.Bodies
               let entry = SocketActionTable.Get(message.Key)
               where entry is { IsAnonymous: false }
               select (message.Value.Name,
                   (Action<Transaction, RandomForm>)((tx, form) => entry.Run(tx, connection, new JsonObject(
                       message.Value.Fields.InDeclarationOrder()
                           .Select(field =>
                               KeyValuePair.Create(field.Name, field.Name == "k" ? 1 : form.GetJson(field.Name)))))));
    }

    private static void AssertValid(Player player)
    {
        Assert.All(player.Data.At("user_info.score").Amounts().Concat(player.Data.At("bagView.item_list").Amounts()),
            static goods => Assert.True(goods.Amount >= 0, $"{goods}"));
        Assert.All(player.Soldiers, static soldiers =>
        {
            long[] counts = [soldiers.Value.Long("curnum"), soldiers.Value.Long("march"), soldiers.Value.Long("hurt")];
            Assert.True(counts.Min() >= 0 && counts.Sum() == soldiers.Value.Long("sum"), $"{soldiers}");
        });
    }

    /// <summary>A form that contains every field: each gets a random value when it is first read.</summary>
    private sealed class RandomForm(Random random) : IFormCollection
    {
        private readonly Dictionary<string, string> _fieldValues = [];

        public int Count => _fieldValues.Count;

        public ICollection<string> Keys => _fieldValues.Keys;

        public IFormFileCollection Files => new FormFileCollection();

        public StringValues this[string key] =>
            _fieldValues.TryGetValue(key, out var value) ? value : _fieldValues[key] =
            s_values[random.Next(s_values.Length)];

        public bool ContainsKey(string key) => true;

        public bool TryGetValue(string key, out StringValues value)
        {
            value = this[key];
            return true;
        }

        /// <summary>
        /// Returns a field's value for a socket message: parsed if it is a JSON object or array, otherwise as a string.
        /// </summary>
        public JsonNode? GetJson(string key) =>
            this[key].ToString() is ['{' or '[', ..] json ? JsonNode.Parse(json) : this[key].ToString();

        public IEnumerator<KeyValuePair<string, StringValues>> GetEnumerator() =>
            _fieldValues.Select(field => KeyValuePair.Create(field.Key, (StringValues)field.Value)).GetEnumerator();

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

        public override string ToString() =>
            string.Join('&', _fieldValues.Select(field => $"{field.Key}={field.Value}"));
    }
}
