namespace Movra.Game;

/// <summary>A dropped box that opens for its finder.</summary>
public class ItemBoxController : XBattleSmartBehaviour;
