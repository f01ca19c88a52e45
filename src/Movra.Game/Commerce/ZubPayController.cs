namespace Movra.Game;

/// <summary>Purchases that the game server delivers.</summary>
public class ZubPayController : PayController;
