/*
 * Finds the handler of a socket message by its number. FindActions runs once, when the class is
 * first used, and searches the assembly for subclasses of SocketAction. It matches their public
 * methods to the schema's enum by name. A running entry creates a new handler, initializes it and
 * invokes the method.
 */
using System.Reflection;
using System.Text.Json.Nodes;
using Shell.Pb3;

namespace Movra.Server;

/// <summary>All socket messages that the server handles, by their numbers.</summary>
internal static class SocketActionTable
{
    public sealed record Entry(Action<Transaction, SocketConnection, JsonObject> Run, bool IsAnonymous);

    private static readonly Dictionary<int, Entry> s_entries = FindActions();

    public static Entry? Get(int number) => s_entries.GetValueOrDefault(number);

    private static Dictionary<int, Entry> FindActions()
    {
        var numbers = Proto.Descriptor.EnumTypes[0].Values.ToDictionary(value => value.Name, value => value.Number);
        // The schema lacks this name, so the lookup below would fail without this entry.
        numbers.Add(nameof(GateMessages.REQ_GATE_HEARTBEAT_1), 1);
        var entries = new Dictionary<int, Entry>();
        foreach (var type in typeof(SocketActionTable).Assembly.GetTypes()
            .Where(t => t.IsSubclassOf(typeof(SocketAction))))
        {
            // DeclaredOnly leaves out inherited methods such as Initialize, which are no messages.
            foreach (var method in type.GetMethods(
                BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly))
            {
                // A public method without a number, or a second one with the same number, throws
                // here and makes the whole table unusable, so helpers in handlers must not be
                // public.
                entries.Add(numbers[method.Name], new Entry(
                    (tx, connection, body) =>
                    {
                        var action = (SocketAction)Activator.CreateInstance(type)!;
                        action.Initialize(tx, connection, body);
                        // Without this flag a RefusalException would arrive wrapped in a
                        // TargetInvocationException, and SocketConnection wouldn't recognize it.
                        method.Invoke(action, BindingFlags.DoNotWrapExceptions, null, null, null);
                    },
                    method.IsDefined(typeof(AnonymousAttribute))));
            }
        }
        return entries;
    }
}
