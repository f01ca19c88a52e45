namespace Movra.Game;

/// <summary>Leaves the camera where it is.</summary>
public sealed class CameraIdleState(string name, CameraController controller) : CameraState(name, controller);
