namespace Movra.Game;

/// <summary>The arrow that points new players at what to click.</summary>
public static class ArrowManager
{
    /// <summary>The arrow's object, a child of the UI root.</summary>
    public const string GUIDE_NAME = "arrow_guide";

    /// <summary>Points at a building of the city.</summary>
    /// <param name="isForce">Nothing else can be touched meanwhile.</param>
    public static void ShowArrowByBuildIds(string build_idu, bool isForce)
    {
    }

    public static void RemoveArrow() => EngineObject.Destroy(UIMgr.desktopRoot.FindSubObject(GUIDE_NAME));
}
