namespace Movra.Engine.Drawing;

/// <summary>
/// Identifies a shader value by a number, which is the same in all shaders. Finding the number by name takes time. To
/// set a value in every frame, keep its property in a static field.
/// </summary>
public readonly record struct ShaderProperty
{
    private static readonly Lock s_lock = new();
    private static readonly List<string> s_names = [];

    private ShaderProperty(int number) => Number = number;

    internal int Number { get; }

    public string Name
    {
        get
        {
            lock (s_lock)
                return s_names[Number];
        }
    }

    public static implicit operator ShaderProperty(string name)
    {
        lock (s_lock)
        {
            var number = s_names.IndexOf(name);
            if (number < 0)
            {
                number = s_names.Count;
                s_names.Add(name);
            }
            return new ShaderProperty(number);
        }
    }
}
