namespace Movra.Game;

/// <summary>Leads new players.</summary>
public class GuideManager : XSmartBehaviour;
