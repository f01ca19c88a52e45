namespace Movra.Game;

/// <summary>Keeps its object directly in front of the camera.</summary>
public sealed class DimmerScreenEffect : Component
{
    private const float Distance = 0.5f;

    protected override void OnLateFrame()
    {
        if (GlobalManager.mainCamera is not { } camera)
            return;
        // Stays beyond the near plane, because the camera doesn't draw anything closer.
        Transform.Position = camera.Transform.Position + camera.Transform.Forward * (camera.Near + Distance);
        Transform.Rotation = camera.Transform.Rotation;
    }
}
