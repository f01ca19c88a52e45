namespace Movra.Game;

/// <summary>Helper methods that pause and resume parts of a battle while a rage skill freezes it.</summary>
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
