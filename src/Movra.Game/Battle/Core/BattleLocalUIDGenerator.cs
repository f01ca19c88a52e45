namespace Movra.Game;

/// <summary>Creates ids from the number of the battle step, so that a repeated battle creates the same ids.</summary>
public static class BattleLocalUIDGenerator
{
    private static int s_numberInStep;
    private static int s_lastStep;

    public static void Init() => s_numberInStep = s_lastStep = 0;

    public static string NextUID()
    {
        var step = BattleTimeMgr.instance.frameCount;
        s_numberInStep = step == s_lastStep ? s_numberInStep + 1 : 0;
        s_lastStep = step;
        return $"c-{step}-{s_numberInStep}";
    }
}
