namespace Movra.Game;

/// <summary>
/// The usual text colours, in three forms: hex digits, a tag that starts the colour, and a format string that colours a
/// whole text.
/// </summary>
public static class ColorConst
{
    public const string DarkGreyColor = "636363";
    public const string OrangeColor = "FE8023";
    public const string WhiteColor = "FFFFFF";
    public const string GreenColor = "6CD14F";
    public const string DarkRedColor = "FF0000";
    public const string RedColor = "EF7865";
    public const string BlueColor = "3DC8FF";
    public const string VioletColor = "FF62C6";
    public const string LilacColor = "D2A1E5";
    public const string LightGreyColor = "A6A7A6";

    public const string DarkGrey = "[" + DarkGreyColor + "]";
    public const string Orange = "[" + OrangeColor + "]";
    public const string White = "[" + WhiteColor + "]";
    public const string Green = "[" + GreenColor + "]";
    public const string DarkRed = "[" + DarkRedColor + "]";
    public const string Red = "[" + RedColor + "]";
    public const string Blue = "[" + BlueColor + "]";
    public const string Violet = "[" + VioletColor + "]";
    public const string Lilac = "[" + LilacColor + "]";
    public const string LightGrey = "[" + LightGreyColor + "]";

    /// <summary>The tag that ends a colour.</summary>
    public const string SplitStr = "[-]";

    public const string DarkGreyFormat = DarkGrey + "{0}" + SplitStr;
    public const string OrangeFormat = Orange + "{0}" + SplitStr;
    public const string WhiteFormat = White + "{0}" + SplitStr;
    public const string GreenFormat = Green + "{0}" + SplitStr;
    public const string DarkRedFormat = DarkRed + "{0}" + SplitStr;
    public const string RedFormat = Red + "{0}" + SplitStr;
    public const string BlueFormat = Blue + "{0}" + SplitStr;
    public const string LilacFormat = Lilac + "{0}" + SplitStr;

    /// <summary>Darker than <see cref="LightGrey"/>.</summary>
    public const string GrayFormat = "[919191]{0}" + SplitStr;

    public static Color BBCodeToColor(string strColor) => XColorTable.BBCodeToColor(strColor);
}
