namespace Movra.Game;

/// <summary>A unit's look and health bar.</summary>
public class AvatarController : XBattleSmartBehaviour;
