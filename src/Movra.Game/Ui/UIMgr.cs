namespace Movra.Game;

/// <summary>Opens, stacks and closes the screens.</summary>
public class UIMgr : XSmartBehaviour;
