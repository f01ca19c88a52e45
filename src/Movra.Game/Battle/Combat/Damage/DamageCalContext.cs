namespace Movra.Game;

/// <summary>A hit on its way: listeners change its value. It lives for one hit, so nobody keeps it.</summary>
public sealed class DamageCalContext : IResetable
{
    private static readonly SimplePool<DamageCalContext> s_pool = new();

    public int value;
    public int e_val;

    /// <summary>The health that it took in the end.</summary>
    public int final_dmg_hp;

    public DMG_RESULT type = DMG_RESULT.NORMAL;
    public DAMAGE_TYPE damageType = DAMAGE_TYPE.NONE;

    public static DamageCalContext Allocate() => s_pool.Allocate();

    public static void Free(DamageCalContext record) => s_pool.Free(record);

    /// <summary>The record of "damage_modify" or "do_damage_modify".</summary>
    public static DamageCalContext Of(XEvent e) => (DamageCalContext)e.ps["damage_result"]!;

    public void Reset() =>
        (value, e_val, final_dmg_hp, type, damageType) = (0, 0, 0, DMG_RESULT.NORMAL, DAMAGE_TYPE.NONE);
}
