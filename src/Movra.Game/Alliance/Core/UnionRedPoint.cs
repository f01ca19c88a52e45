namespace Movra.Game;

/// <summary>The kinds of red count that belong to the alliance.</summary>
public static class UnionRedPoint
{
    public const int Help = 6, Gift = 7, Join = 8, Message = 9, Impeach = 13;
}
