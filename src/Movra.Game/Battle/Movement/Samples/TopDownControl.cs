/*
 * Turns a click into a destination and walks there along a Route. In each frame it passes the
 * route's direction to CharacterMover, or zero within half a unit of the destination or while no
 * path is known, so the character stands still.
 */
using Movra.Engine.Navigation;

namespace Movra.Game;

/// <summary>Moves its character to the point that was clicked with the secondary mouse button.</summary>
public sealed class TopDownControl : Component
{
    private const float m_DestinationReachDistance = 0.5f;

    private readonly Route m_path = new();
    private Vector3 m_CurrentDest;

    /// <summary>
    /// Keeps the character in place until the first click.
    /// </summary>
    protected override void OnStarted() => m_CurrentDest = Transform.Position;

    protected override void OnFrame()
    {
        var input = InputState.Current;
        // A click that hits nothing keeps the old destination. If no ground is found near a hit,
        // the hit point itself is used.
        if (input.WasPressed(PointerButton.Secondary) && GlobalManager.mainCamera is { } camera
            && PhysicsWorld.Current.SphereCast(
                    camera.ScreenPointToRay(input.PointerPosition), 0.4f, out var hit, layers: Layers
                        .GetMask("Default"),
                    triggers: false))
            m_CurrentDest = PathFinder.Current.TryFindGround(hit.Point, out var ground) ? ground : hit.Point;
        var move = Vector3.Zero;
        if (Vector3.Distance(Transform.Position, m_CurrentDest) > m_DestinationReachDistance)
            m_path.TryGetDirection(Transform.Position, m_CurrentDest, out move, out _);
        Object.CheckAddComponent<CharacterMover>().Move(move);
    }
}
