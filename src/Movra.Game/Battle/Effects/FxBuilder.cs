namespace Movra.Game;

/// <summary>The visual effects that are alive.</summary>
public class FxBuilder : XBattleSmartBehaviour;
