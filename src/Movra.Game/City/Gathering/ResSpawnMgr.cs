namespace Movra.Game;

/// <summary>Grows trees, stones and maize on the city's islands.</summary>
public class ResSpawnMgr : Component;
