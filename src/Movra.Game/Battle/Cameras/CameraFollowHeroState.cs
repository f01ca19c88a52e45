namespace Movra.Game;

/// <summary>The view of the city while the player steers the hero.</summary>
public sealed class CameraFollowHeroState(string name, CameraController controller) : CameraCityState(name, controller);
