namespace Movra.Game;

/// <summary>Where the lord's castle stands during the event of the ancient realm.</summary>
public enum CAAS
{
    NO_JOIN,
    IN_KINGDOM,
    IN_ANCIENT,
}
