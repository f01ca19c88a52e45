using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Movra.Game;

// Bodies pass through each other, so in a fight each unit steps aside by itself until it has about a cell of its own.
public partial class MoveController
{
    /// <summary>
    /// In cells. Between enemies a cell is as wide as it is long, so that nobody steps out of the reach of who fights
    /// him.
    /// </summary>
    private const float Room = 1.05f;

    /// <summary>Cells a second for each cell of overlap.</summary>
    private const float Yielding = 2.5f;

    /// <summary>Replays are told of the steps aside when they add up to this.</summary>
    private const float RecordedStep = 0.25f;

    private const float MaxDistance = GridManagerBase.GRID_SIZE_X + CombatController.MaxGirth;

    private float m_unrecorded;

    private void MakeRoom()
    {
        if (GlobalManager.instance.currentBattleState is not TeamBattleState battle
            || Object.FindBehaviorController() is not { currentStateName: "Alert" or "AlertWait" or "Move", isNoMove: false } behavior)
            return;
        var push = PushOf(battle.aPlayerFormation!, battle.aPlayerCamp)
            + PushOf(battle.bPlayerFormation!, battle.bPlayerCamp);
        if (push.LengthSquared() < AtPlace)
            return;
        var from = Transform.Position;
        var to = Transform.Position + push * (Yielding * BattleTimeMgr.instance.deltaTime);
        // It goes around its enemy and not away from him, or its blows would fall short.
        if (behavior.refTarget is var enemy && enemy.IsAlive())
        {
            var at = enemy.GetPosition();
            var max = Math.Max(Vector3.Distance(from, at), Object.ReachTo(enemy) - AtWaypoint);
            to = Vectors.MoveToward(at, to, max) with { Y = from.Y };
            if (state != STATE.MOVING)
                Object.LookAtGroundPosition(at);
        }
        Transform.Position = to;
        if ((m_unrecorded += Vector3.Distance(from, to)) < RecordedStep)
            return;
        m_unrecorded = 0;
        Recorder.RecordSetPosition(Object, to);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private Vector3 PushOf(FormationController team, string camp)
    {
        var place = Transform.Position;
        var push = Vector2.Zero;
        var side = 1;
        var width = Object.GetCombatController().camp == camp
            ? GridManagerBase.GRID_SIZE_X
            : GridManagerBase.GRID_SIZE_Z;
        foreach (var other in CollectionsMarshal.AsSpan(team.GetHeros()))
        {
            if (ReferenceEquals(other, Object))
                side = -1;
            else if (other != null && Vector3.DistanceSquared(place, other.GetPosition()) <= MaxDistance * MaxDistance)
                push += PushOf(other, place, width, side);
        }
        return GridManager.instance.GetRightDirection() * (push.X * width)
            + GridManager.instance.GetForwardDirection() * (push.Y * GridManagerBase.GRID_SIZE_Z);
    }

    /// <summary>In cells of a width.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private Vector2 PushOf(SceneObject other, Vector3 place, float width, int side)
    {
        // The bulky stand firm, and the room around them begins at their edge.
        var bulk = other.GetCombatController().girth - Object.GetCombatController().girth;
        if (bulk < 0)
            return default;
        var way = place - other.GetPosition();
        if (bulk > 0)
            way = MathUtils.Direction(way) * Math.Max(AtWaypoint, way.Length() - bulk);
        var cells = new Vector2(
            Vector3.Dot(way, GridManager.instance.GetRightDirection()) / width,
            Vector3.Dot(way, GridManager.instance.GetForwardDirection()) / GridManagerBase.GRID_SIZE_Z);
        if (cells.Length() is var distance && distance >= Room || other.IsDead())
            return default;
        // Two in one file would only press against each other: their order in the team parts them.
        if (Math.Abs(cells.X) < AtWaypoint)
            cells.X = side * AtWaypoint;
        return Vector2.Normalize(cells) * (Room - distance);
    }
}
