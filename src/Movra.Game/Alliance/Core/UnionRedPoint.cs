namespace Movra.Game;

/// <summary>The types of alliance badges that show a number.</summary>
public static class UnionRedPoint
{
    public const int Help = 6, Gift = 7, Join = 8, Message = 9, Impeach = 13;
}
