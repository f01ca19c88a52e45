namespace Movra.Game;

/// <summary>Signs in outside accounts to bind them.</summary>
public class AccountMgr : XSmartBehaviour;
