namespace Movra.Game;

/// <summary>A defence tower of the city.</summary>
public class TowerController : XSmartBehaviour;
