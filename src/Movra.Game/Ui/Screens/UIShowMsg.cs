namespace Movra.Game;

/// <summary>A popup in the queue. Two entries are equal if they show the same screen.</summary>
public readonly struct UIShowMsg(string name, JsonTree? msg) : IEquatable<UIShowMsg>
{
    public string Name { get; } = name ?? throw new ArgumentNullException(nameof(name));

    /// <summary>The arguments of the screen.</summary>
    public JsonTree Msg { get; } = msg ?? JsonTree.Empty;

    public static bool operator ==(UIShowMsg a, UIShowMsg b) => a.Equals(b);

    public static bool operator !=(UIShowMsg a, UIShowMsg b) => !a.Equals(b);

    public bool Equals(UIShowMsg other) => Name == other.Name;

    public override bool Equals(object? obj) => obj is UIShowMsg other && Equals(other);

    public override int GetHashCode() => Name.GetHashCode(StringComparison.Ordinal);
}
