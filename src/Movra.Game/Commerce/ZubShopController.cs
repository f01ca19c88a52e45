namespace Movra.Game;

/// <summary>The shops.</summary>
public class ZubShopController : XActorBehaviour;
