namespace Movra.Game;

/// <summary>Has two buttons to which developers can add test requests.</summary>
public class UITestHttpPanel : DebugScreen
{
    public static void Show(int kingdomId, int x, int y) =>
        OpenIfDebugging("TestHttpPanel", JsonTree.Create("k", kingdomId, "x", x, "y", y));
}
