namespace Movra.Game;

/// <summary>Finds units near a place.</summary>
public class SearchManager : XSmartBehaviour;
