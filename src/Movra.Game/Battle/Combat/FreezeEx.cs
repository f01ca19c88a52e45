namespace Movra.Game;

/// <summary>How clocks stand still while a hero's rage skill holds the battle.</summary>
internal static class FreezeEx
{
    /// <summary>Pauses a unit's component if the unit is held, else resumes it.</summary>
    public static void SyncFreeze(this XBattleSmartBehaviour component)
    {
        if (CombatFreezeManager.IsShouldBeFreeze(component.Object, null))
            component.Pause();
        else
            component.Resume();
    }

    public static void SetPaused(this XPauseable clock, bool isHeld)
    {
        if (isHeld)
            clock.Pause();
        else
            clock.Resume();
    }
}
