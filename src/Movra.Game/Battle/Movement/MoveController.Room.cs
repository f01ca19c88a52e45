using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Movra.Game;

// Moves units in a fight apart until each has about one cell for itself, because their bodies don't collide.
public partial class MoveController
{
    /// <summary>
    /// The minimum distance between units, in cells. Between enemies, the shorter side of a cell counts in both
    /// directions, so that units stay within reach of their opponents.
    /// </summary>
    private const float MinCellDistance = 1.05f;

    /// <summary>How fast units move apart: cells per second for each cell of overlap.</summary>
    private const float SeparationSpeed = 2.5f;

    /// <summary>How far a unit moves aside before replays record its new position.</summary>
    private const float RecordedStep = 0.25f;

    private const float MaxDistance = GridManagerBase.GRID_SIZE_X + CombatController.MaxGirth;

    private float m_unrecorded;

    private void MoveApart()
    {
        if (GlobalManager.instance.currentBattleState is not TeamBattleState battle
            || Object.FindBehaviorController() is not { currentStateName: "Alert" or "AlertWait" or "Move", isNoMove: false } behavior)
            return;
        var push = GetPush(battle.aPlayerFormation!, battle.aPlayerCamp)
            + GetPush(battle.bPlayerFormation!, battle.bPlayerCamp);
        if (push.LengthSquared() < ArrivalSqrDistance)
            return;
        var from = Transform.Position;
        var to = Transform.Position + push * (SeparationSpeed * BattleTimeMgr.instance.deltaTime);
        // Moves the unit around its enemy instead of away from the enemy, who would otherwise be out of reach.
        if (behavior.refTarget is var enemy && enemy.IsAlive())
        {
            var enemyPosition = enemy.GetPosition();
            var max = Math.Max(Vector3.Distance(from, enemyPosition), Object.GetReachTo(enemy) - WaypointTolerance);
            to = Vectors.MoveToward(enemyPosition, to, max) with { Y = from.Y };
            if (state != STATE.MOVING)
                Object.LookAtGroundPosition(enemyPosition);
        }
        Transform.Position = to;
        if ((m_unrecorded += Vector3.Distance(from, to)) < RecordedStep)
            return;
        m_unrecorded = 0;
        Recorder.RecordSetPosition(Object, to);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private Vector3 GetPush(FormationController team, string camp)
    {
        var position = Transform.Position;
        var push = Vector2.Zero;
        var sidestep = 1;
        var width = Object.GetCombatController().camp == camp
            ? GridManagerBase.GRID_SIZE_X
            : GridManagerBase.GRID_SIZE_Z;
        foreach (var other in CollectionsMarshal.AsSpan(team.GetHeros()))
        {
            if (ReferenceEquals(other, Object))
                sidestep = -1;
            else if (other != null
                && Vector3.DistanceSquared(position, other.GetPosition()) <= MaxDistance * MaxDistance)
                push += GetPush(other, position, width, sidestep);
        }
        return GridManager.instance.GetRightDirection() * (push.X * width)
            + GridManager.instance.GetForwardDirection() * (push.Y * GridManagerBase.GRID_SIZE_Z);
    }

    /// <summary>Returns how strongly another unit pushes this one, in cells of the given width.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private Vector2 GetPush(SceneObject other, Vector3 position, float width, int sidestep)
    {
        // Only lets larger or equally large units push this one. The distance to a larger unit is measured from its
        // edge.
        var extraGirth = other.GetCombatController().girth - Object.GetCombatController().girth;
        if (extraGirth < 0)
            return default;
        var offset = position - other.GetPosition();
        if (extraGirth > 0)
            offset = MathUtils.Direction(offset) * Math.Max(WaypointTolerance, offset.Length() - extraGirth);
        var cells = new Vector2(
            Vector3.Dot(offset, GridManager.instance.GetRightDirection()) / width,
            Vector3.Dot(offset, GridManager.instance.GetForwardDirection()) / GridManagerBase.GRID_SIZE_Z);
        if (cells.Length() is var distance && distance >= MinCellDistance || other.IsDead())
            return default;
        // Moves units in the same column to different sides, depending on their order in the team. Otherwise they would
        // only push each other forward and back.
        if (Math.Abs(cells.X) < WaypointTolerance)
            cells.X = sidestep * WaypointTolerance;
        return Vector2.Normalize(cells) * (MinCellDistance - distance);
    }
}
