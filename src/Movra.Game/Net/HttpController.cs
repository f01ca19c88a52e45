namespace Movra.Game;

/// <summary>The plain HTTP client.</summary>
public class HttpController : XSmartBehaviour;
