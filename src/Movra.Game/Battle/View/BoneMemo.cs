namespace Movra.Game;

/// <summary>
/// Remembers the pose of a bone and everything below it, so that views that change a model's pose can restore it.
/// </summary>
public sealed class BoneMemo(Transform transform)
{
    private readonly Vector3 localPosition = transform.LocalPosition;
    private readonly Quaternion localRotation = transform.LocalRotation;
    private readonly Vector3 localScale = transform.LocalScale;
    private readonly List<BoneMemo> children =
        [.. transform.Object.Children.Select(static child => new BoneMemo(child.Transform))];

    public string name { get; } = transform.Object.Name;

    public void Restore()
    {
        (transform.LocalPosition, transform.LocalRotation, transform.LocalScale) =
            (localPosition, localRotation, localScale);
        foreach (var child in children)
            child.Restore();
    }
}
