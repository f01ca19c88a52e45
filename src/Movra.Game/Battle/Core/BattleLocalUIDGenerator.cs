namespace Movra.Game;

/// <summary>Creates ids that depend only on the battle step, so that a repeated battle creates the same ids.</summary>
public static class BattleLocalUIDGenerator
{
    private static int s_second_sn;
    private static int s_last_second;

    public static void Init() => s_second_sn = s_last_second = 0;

    public static string NextUID()
    {
        var step = BattleTimeMgr.instance.frameCount;
        s_second_sn = step == s_last_second ? s_second_sn + 1 : 0;
        s_last_second = step;
        return $"c-{step}-{s_second_sn}";
    }
}
