namespace Movra.Game;

/// <summary>What a hit came to, even where that is more than its target had.</summary>
public readonly record struct DamageCalResult(int value, DMG_RESULT type, DAMAGE_TYPE damageType)
{
    public static readonly DamageCalResult EMPTY = new(0, DMG_RESULT.NORMAL, DAMAGE_TYPE.NONE);
}
