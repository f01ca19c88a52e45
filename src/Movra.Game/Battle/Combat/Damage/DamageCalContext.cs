namespace Movra.Game;

/// <summary>
/// The damage of one hit, which event listeners may change. The object is reused after the hit, so listeners mustn't
/// keep it.
/// </summary>
public sealed class DamageCalContext : IResetable
{
    private static readonly SimplePool<DamageCalContext> s_pool = new();

    public int value;

    /// <summary>Isn't used.</summary>
    public int e_val;

    /// <summary>The health that the target actually lost.</summary>
    public int final_dmg_hp;

    public DMG_RESULT type = DMG_RESULT.NORMAL;
    public DAMAGE_TYPE damageType = DAMAGE_TYPE.NONE;

    public static DamageCalContext Allocate() => s_pool.Allocate();

    public static void Free(DamageCalContext record) => s_pool.Free(record);

    /// <summary>Returns the damage that the events "damage_modify" and "do_damage_modify" contain.</summary>
    public static DamageCalContext FromEvent(XEvent e) => (DamageCalContext)e.ps["damage_result"]!;

    public void Reset() =>
        (value, e_val, final_dmg_hp, type, damageType) = (0, 0, 0, DMG_RESULT.NORMAL, DAMAGE_TYPE.NONE);
}
