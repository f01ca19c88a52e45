namespace Movra.Engine;

/// <summary>
/// Maps the names of layers, which group scene objects, to numbers. A name gets the next free number when it is first
/// used. At most 32 layers can exist.
/// </summary>
public static class Layers
{
    private static readonly Lock s_lock = new();
    private static readonly List<string> s_names = ["Default", "UI"];

    public const int Default = 0;
    public const int UI = 1;
    public const int AllMask = -1;

    public static int Get(string name)
    {
        lock (s_lock)
        {
            var index = s_names.IndexOf(name);
            if (index >= 0)
                return index;
            if (s_names.Count == 32)
                throw new InvalidOperationException($"the layer {name} can't be added, because there are 32 layers already");
            s_names.Add(name);
            return s_names.Count - 1;
        }
    }

    public static string NameOf(int layer)
    {
        lock (s_lock)
            return layer >= 0 && layer < s_names.Count ? s_names[layer] : "";
    }

    public static int GetMask(params ReadOnlySpan<string> names)
    {
        var mask = 0;
        foreach (var name in names)
            mask |= 1 << Get(name);
        return mask;
    }
}
