namespace Movra.Game;

/// <summary>
/// Moves its object in circles around another one and rotates it about the chosen axes. Speeds are in degrees per
/// second.
/// </summary>
public sealed class Rots : Component
{
    /// <summary>The object around which this one moves.</summary>
    public SceneObject? _obj;

    public float speeds;

    /// <summary>The speed of the circles around the other object.</summary>
    public float speeds_point;

    /// <summary>The axis of the circles around the other object.</summary>
    public Vector3 points;
    public bool xrot;
    public bool yrot;
    public bool zrot;

    /// <summary>Whether to rotate about the world's axes instead of the object's own.</summary>
    public bool world;

    protected override void OnFrame()
    {
        if (_obj != null && points != default)
            Transform.RotateAround(_obj.GetPosition(), points, speeds_point * Time.Delta);
        Turn(xrot, Vector3.UnitX);
        Turn(yrot, Vector3.UnitY);
        Turn(zrot, Vector3.UnitZ);
    }

    private void Turn(bool isChosen, Vector3 axis)
    {
        if (isChosen)
            Transform.RotateAround(Transform.Position, world ? axis : Transform.TransformDirection(axis),
                speeds * Time.Delta);
    }
}
