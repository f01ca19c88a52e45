namespace Movra.Game;

/// <summary>A visual effect.</summary>
public class FxEffect : XBattleSmartBehaviour;
