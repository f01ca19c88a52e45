using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Movra.Engine;

/// <summary>
/// The base class of everything that can be destroyed: scene objects, components and assets. A destroyed object equals
/// null. Test for this with <c>==</c>, because <c>?.</c>, <c>??</c> and <c>is null</c> don't recognise destroyed
/// objects.
/// </summary>
public abstract class EngineObject
{
    private static int s_lastId;

    protected EngineObject() => Id = Interlocked.Increment(ref s_lastId);

    /// <summary>A number that is unique while the program runs. Newer objects have higher ids.</summary>
    public int Id { get; }

    public virtual string Name { get; set; } = "";

    /// <summary>Whether the object has been destroyed.</summary>
    public bool IsDestroyed { get; private protected set; }

    /// <summary>
    /// Destroys an object at the end of this frame, or at the end of the first frame after <paramref name="delay"/>
    /// seconds of game time.
    /// </summary>
    public static void Destroy(EngineObject? target, float delay = 0)
    {
        if (target != null)
            GameHost.Current.DestroyLater(target, delay);
    }

    public static void DestroyNow(EngineObject? target)
    {
        if (target != null)
            target.DestroyCore();
    }

    // Inlined, because a comparison with the constant null then only has to check the other object.
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static bool operator ==(EngineObject? a, EngineObject? b) =>
        ReferenceEquals(a, b) || ((a is null || a.IsDestroyed) && (b is null || b.IsDestroyed));

    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);

    public static implicit operator bool([NotNullWhen(true)] EngineObject? o) => o is not null && !o.IsDestroyed;

    public override bool Equals(object? obj) => obj is EngineObject o ? this == o : obj is null && IsDestroyed;

    public override int GetHashCode() => Id;

    public override string ToString() => $"{Name} ({GetType().Name})";

    /// <summary>Called when the object has been scheduled for destruction at the end of the frame.</summary>
    internal virtual void OnDestroyScheduled()
    {
    }

    /// <summary>Destroys the object and releases what it holds. Overrides call the base method last.</summary>
    internal virtual void DestroyCore() => IsDestroyed = true;
}
