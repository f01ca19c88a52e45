namespace Movra.Game;

/// <summary>Keeps its object just before the camera.</summary>
public sealed class DimmerScreenEffect : Component
{
    private const float Distance = 0.5f;

    protected override void OnLateFrame()
    {
        if (GlobalManager.mainCamera is not { } camera)
            return;
        // What is nearer than the camera can see would dim nothing.
        Transform.Position = camera.Transform.Position + camera.Transform.Forward * (camera.Near + Distance);
        Transform.Rotation = camera.Transform.Rotation;
    }
}
