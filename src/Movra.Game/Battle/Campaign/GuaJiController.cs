namespace Movra.Game;

/// <summary>What is earned while idle.</summary>
public class GuaJiController : XActorBehaviour;
