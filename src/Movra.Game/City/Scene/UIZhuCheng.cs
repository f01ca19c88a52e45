namespace Movra.Game;

/// <summary>The signs over the city's buildings.</summary>
public static class UIZhuCheng
{
    /// <param name="needUpdateMap">The city may have changed meanwhile.</param>
    public static void Show(bool needUpdateMap)
    {
    }
}
