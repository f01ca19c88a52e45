namespace Movra.Game;

/// <summary>Shows the pile that a hero carries.</summary>
public class ResPileController : XSmartBehaviour;
