namespace Movra.Game;

/// <summary>
/// A row of "scene_camera": the camera's angles, its distance from the point it looks at, and how fast these change.
/// </summary>
public struct CameraProp
{
    /// <summary>The angle around the up axis, in degrees.</summary>
    public CVal yaw;

    /// <summary>The angle from straight above, in degrees.</summary>
    public CVal see;

    public CVal distance;
    public CVal yawSpeed;

    /// <summary>The speed at which the distance changes.</summary>
    public CVal pitchSpeed;

    public CVal seeSpeed;
    public CVal followSpeed;
    public CVal offsetX;
    public CVal offsetY;
    public CVal offsetZ;

    public readonly Vector3 Offset => new(offsetX, offsetY, offsetZ);

    public void Init(JsonTree row)
    {
        yaw.Init("yaw", row);
        see.Init("see", row);
        distance.Init("distance", row);
        yawSpeed.Init("yaw_speed", row);
        pitchSpeed.Init("pitch_speed", row);
        seeSpeed.Init("see_speed", row);
        followSpeed.Init("follow_speed", row);
        offsetX.Init("offset_x", row);
        offsetY.Init("offset_y", row);
        offsetZ.Init("offset_z", row);
    }
}
