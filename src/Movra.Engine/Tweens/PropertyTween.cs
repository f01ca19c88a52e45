namespace Movra.Engine.Tweens;

/// <summary>Changes a value through a pair of functions that read and set it.</summary>
internal sealed class PropertyTween<TSource, TValue>(
    SceneObject? target,
    TSource source,
    TValue to,
    float duration,
    Func<TSource, TValue> get,
    Action<TSource, TValue> set,
    Func<TValue, TValue, float, TValue> interpolate) : Tween(target, duration)
{
    private TValue _from = default!;

    protected override void Begin() => _from = get(source);

    protected override void Apply(float progress) => set(source, interpolate(_from, to, progress));
}
