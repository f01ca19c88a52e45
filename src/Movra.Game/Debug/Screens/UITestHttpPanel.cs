namespace Movra.Game;

/// <summary>Two buttons to hang trial requests on.</summary>
public class UITestHttpPanel : DebugScreen
{
    public static void Show(int k, int x, int y) =>
        OpenIfDebugging("TestHttpPanel", JsonTree.Create("k", k, "x", x, "y", y));
}
