namespace Movra.Game;

/// <summary>Ends a summoned unit with its time or its summoner.</summary>
public class SummonMonsterController : XBattleSmartBehaviour;
