namespace Movra.Game;

/// <summary>Lets a hero pick up pieces that lie about.</summary>
public class CollectResController : XSmartBehaviour;
