namespace Movra.Game;

/// <summary>An empty screen to try things in.</summary>
public class UITest : DebugScreen
{
    public static void Show() => OpenIfDebugging("TestUI");
}
