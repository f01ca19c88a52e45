namespace Movra.Game;

/// <summary>Takes commands of developers; only with a server configuration for debugging.</summary>
public static class XLocalDebugger
{
    public static void Init()
    {
    }
}
