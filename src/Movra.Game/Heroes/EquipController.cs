namespace Movra.Game;

/// <summary>The lord's equipment.</summary>
public class EquipController : XActorBehaviour;
