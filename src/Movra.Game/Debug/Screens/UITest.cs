namespace Movra.Game;

/// <summary>An empty screen for experiments.</summary>
public class UITest : DebugScreen
{
    public static void Show() => OpenIfDebugging("TestUI");
}
