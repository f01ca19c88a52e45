/*
 * Finds the actions by reflection and keeps them in a dictionary. ActionEndpoint looks up an
 * entry, creates a module instance for the request, initializes it and then passes it to the
 * entry's Run.
 */
using System.Reflection;

namespace Movra.Server;

/// <summary>Every action of the server by its name, "Module.verb" (or "Module/verb").</summary>
internal static class ActionTable
{
    public sealed record Entry(Func<GameAction> Create, Action<GameAction> Run, bool IsAnonymous);

    private static readonly Dictionary<string, Entry> s_entries = FindActions();

    /// <summary>Builds the table at the server's start instead of at the first request.</summary>
    public static void Prepare() => _ = s_entries;

    /// <summary>
    /// "/Hero/list" is looked up as "Hero.list"; case matters, and an unknown name gives null.
    /// </summary>
    public static Entry? Get(string method) => s_entries.GetValueOrDefault(method.TrimStart('/').Replace('/', '.'));

    private static Dictionary<string, Entry> FindActions()
    {
        var entries = new Dictionary<string, Entry>(StringComparer.Ordinal);
        foreach (var type in typeof(ActionTable).Assembly.GetTypes()
            .Where(t => t.IsSubclassOf(typeof(GameAction)) && !t.IsAbstract))
        {
            // DeclaredOnly keeps inherited methods such as Initialize from becoming actions.
            foreach (var method in type.GetMethods(
                BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly))
            {
                var isAnonymous = type.IsDefined(typeof(AnonymousAttribute))
                    || method.IsDefined(typeof(AnonymousAttribute));
                // Overloads would make Add throw. DoNotWrapExceptions lets a RefusalException
                // reach the endpoint's catch blocks unwrapped.
                entries.Add($"{type.Name}.{method.Name}", new Entry(
                    () => (GameAction)Activator.CreateInstance(type)!,
                    action => method.Invoke(action, BindingFlags.DoNotWrapExceptions, null, null, null),
                    isAnonymous));
            }
        }
        return entries;
    }
}
