namespace Movra.Game;

/// <summary>The tavern's lottery.</summary>
public class ZubLotteryController : XActorBehaviour;
