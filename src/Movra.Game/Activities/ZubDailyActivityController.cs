namespace Movra.Game;

/// <summary>The activities of the day.</summary>
public class ZubDailyActivityController : XActorBehaviour;
