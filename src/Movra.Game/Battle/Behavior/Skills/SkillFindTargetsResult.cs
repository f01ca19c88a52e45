namespace Movra.Game;

/// <summary>The area that a skill covers: its edge nearest to the caster, its middle and its far edge.</summary>
public readonly record struct SkillFindTargetsResult(Vector3 areaFront, Vector3 areaCenter, Vector3 areaFar,
    bool error);
