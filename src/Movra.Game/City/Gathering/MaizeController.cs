namespace Movra.Game;

/// <summary>Maize that is reaped.</summary>
public class MaizeController : XSmartBehaviour;
