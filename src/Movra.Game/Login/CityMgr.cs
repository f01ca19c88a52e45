namespace Movra.Game;

/// <summary>Loads the player and enters the city.</summary>
public class CityMgr : XSmartBehaviour;
