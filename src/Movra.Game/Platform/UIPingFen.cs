namespace Movra.Game;

/// <summary>Asks for a rating in the shop that the game came from. The desktop has none.</summary>
public static class UIPingFen
{
    public static void Show()
    {
    }
}
