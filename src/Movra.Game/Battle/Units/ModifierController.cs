namespace Movra.Game;

/// <summary>A unit's changes of scale.</summary>
public class ModifierController : XBattleSmartBehaviour;
