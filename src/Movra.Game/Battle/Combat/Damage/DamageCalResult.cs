namespace Movra.Game;

/// <summary>The result of a hit. The damage may exceed the health that the target had left.</summary>
public readonly record struct DamageCalResult(int value, DMG_RESULT type, DAMAGE_TYPE damageType)
{
    public static readonly DamageCalResult EMPTY = new(0, DMG_RESULT.NORMAL, DAMAGE_TYPE.NONE);
}
