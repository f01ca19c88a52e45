using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Movra.Engine;

/// <summary>
/// Everything that can be destroyed: scene objects, components and assets. A destroyed one compares equal to null,
/// so test it with <c>==</c>; <c>?.</c>, <c>??</c> and <c>is null</c> don't see the difference.
/// </summary>
public abstract class EngineObject
{
    private static int s_lastId;

    protected EngineObject() => Id = Interlocked.Increment(ref s_lastId);

    /// <summary>Unique within the run, ascending in order of creation.</summary>
    public int Id { get; }

    public virtual string Name { get; set; } = "";

    /// <summary>Set once the object is gone for good.</summary>
    public bool IsDestroyed { get; private protected set; }

    /// <summary>
    /// Destroys an object at the end of this frame, or of the first one after <paramref name="delay"/> seconds of game
    /// time.
    /// </summary>
    public static void Destroy(EngineObject? target, float delay = 0)
    {
        if (target != null)
            GameHost.Current.DestroyLater(target, delay);
    }

    /// <summary>Destroys an object before the call returns.</summary>
    public static void DestroyNow(EngineObject? target)
    {
        if (target != null)
            target.DestroyCore();
    }

    // Inlined, a comparison with null is one look at one object.
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static bool operator ==(EngineObject? a, EngineObject? b) =>
        ReferenceEquals(a, b) || ((a is null || a.IsDestroyed) && (b is null || b.IsDestroyed));

    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);

    public static implicit operator bool([NotNullWhen(true)] EngineObject? o) => o is not null && !o.IsDestroyed;

    public override bool Equals(object? obj) => obj is EngineObject o ? this == o : obj is null && IsDestroyed;

    public override int GetHashCode() => Id;

    public override string ToString() => $"{Name} ({GetType().Name})";

    /// <summary>
    /// Called the moment the destruction is asked for; the object lives on until the end of the frame.
    /// </summary>
    internal virtual void MarkDying()
    {
    }

    /// <summary>Releases what the object holds. Overrides call the base last.</summary>
    internal virtual void DestroyCore() => IsDestroyed = true;
}
