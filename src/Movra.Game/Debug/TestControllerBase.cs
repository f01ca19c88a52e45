namespace Movra.Game;

/// <summary>Base of the battle test tools.</summary>
public class TestControllerBase : XActorBehaviour;
