namespace Movra.Game;

/// <summary>Picks the tips of the loading screens.</summary>
public class TipManager : XSmartBehaviour;
