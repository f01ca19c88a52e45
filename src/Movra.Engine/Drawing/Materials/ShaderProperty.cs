namespace Movra.Engine.Drawing;

/// <summary>
/// The number of a shader value's name, the same in all shaders. Keep it in a static field where values change each
/// frame.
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
