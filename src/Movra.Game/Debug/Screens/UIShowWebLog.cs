namespace Movra.Game;

/// <summary>Records and saves the socket's traffic.</summary>
public class UIShowWebLog : SocketLogScreen
{
    public static void Show() => OpenIfDebugging("ShowWebLogUI");
}
