namespace Movra.Game;

/// <summary>The place of the lord's castle during the ancient realm's event.</summary>
public enum CAAS
{
    NO_JOIN,
    IN_KINGDOM,
    IN_ANCIENT,
}
