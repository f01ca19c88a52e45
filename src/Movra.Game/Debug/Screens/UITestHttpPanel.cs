namespace Movra.Game;

/// <summary>Has two buttons to which developers can add test requests.</summary>
public class UITestHttpPanel : DebugScreen
{
    public static void Show(int k, int x, int y) =>
        OpenIfDebugging("TestHttpPanel", JsonTree.Create("k", k, "x", x, "y", y));
}
