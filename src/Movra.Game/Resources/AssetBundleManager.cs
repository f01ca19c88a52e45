namespace Movra.Game;

/// <summary>Keeps one loader for each content bundle.</summary>
public class AssetBundleManager : XSmartBehaviour;
