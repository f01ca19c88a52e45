namespace Movra.Game;

/// <summary>Marks the template of an evolved unit.</summary>
public sealed class EvolvePrefab : Component;
