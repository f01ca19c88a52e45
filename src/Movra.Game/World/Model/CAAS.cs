namespace Movra.Game;

/// <summary>Where the lord's castle stands while the ancient realm is open.</summary>
public enum CAAS
{
    NO_JOIN,
    IN_KINGDOM,
    IN_ANCIENT,
}
