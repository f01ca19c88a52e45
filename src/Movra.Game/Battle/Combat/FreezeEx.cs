namespace Movra.Game;

/// <summary>Pauses and resumes clocks when a hero's rage skill freezes the battle.</summary>
internal static class FreezeEx
{
    /// <summary>Pauses a unit's component if the unit has to stand still, and resumes it otherwise.</summary>
    public static void SyncFreeze(this XBattleSmartBehaviour component)
    {
        if (CombatFreezeManager.IsShouldBeFreeze(component.Object, null))
            component.Pause();
        else
            component.Resume();
    }

    public static void SetPaused(this XPauseable clock, bool isPaused)
    {
        if (isPaused)
            clock.Pause();
        else
            clock.Resume();
    }
}
