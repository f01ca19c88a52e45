namespace Movra.Game;

/// <summary>Codes used instead of item ids in costs and rewards.</summary>
public static class EnumGameID
{
    public const string gold = "G";
    public const string diamond = "D";
    public const string wood = "W";
    public const string stone = "S";
    public const string iron = "I";
    public const string rice = "R";
    public const string heroLv = "lv";
    public const string exp = "exp";

    /// <summary>A duration in seconds.</summary>
    public const string time = "T";
}
