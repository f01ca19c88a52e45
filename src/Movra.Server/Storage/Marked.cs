using System.Reflection;

namespace Movra.Server;

internal static class Marked
{
    /// <summary>The server's static methods that carry an attribute, by their names.</summary>
    public static Dictionary<string, TCall> Methods<TMark, TCall>() where TMark : Attribute where TCall : Delegate =>
        typeof(Marked).Assembly.GetTypes()
            .SelectMany(type => type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic))
            .Where(method => method.IsDefined(typeof(TMark)))
            .ToDictionary(method => method.Name, method => method.CreateDelegate<TCall>());
}
