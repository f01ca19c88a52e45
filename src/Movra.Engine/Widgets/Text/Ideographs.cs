namespace Movra.Engine.Widgets;

/// <summary>Recognises East Asian characters, between which a line can be broken without a space.</summary>
public static class Ideographs
{
    public static bool Contains(int letter) =>
        letter is >= 0x2e80 and <= 0x9fff or >= 0xac00 and <= 0xd7a3 or >= 0xf900 and <= 0xfaff
            or >= 0xff00 and <= 0xffef or >= 0x20000 and <= 0x3ffff;
}
