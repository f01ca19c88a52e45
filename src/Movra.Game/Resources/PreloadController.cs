namespace Movra.Game;

/// <summary>Lists the resources that a unit's skills will need.</summary>
public class PreloadController : XBattleSmartBehaviour;
