using System.Diagnostics.CodeAnalysis;

namespace Movra.Game;

/// <summary>
/// The pictures of an animation. Templates write "firework_red_", or "firework_red_ 2" to leave out the first two.
/// </summary>
/// <param name="NameStarWith">What the names of its sprites begin with.</param>
/// <param name="StartIndex">The first one that is shown, from 0.</param>
public readonly record struct AnimationSpriteData(string NameStarWith, int StartIndex = 0)
    : IParsable<AnimationSpriteData>
{
    public static AnimationSpriteData Parse(string s, IFormatProvider? provider) =>
        TryParse(s, provider, out var result) ? result : throw new FormatException($"\"{s}\" names no animation");

    public static bool TryParse([NotNullWhen(true)] string? s, IFormatProvider? provider,
        out AnimationSpriteData result)
    {
        result = s?.Split(' ', StringSplitOptions.RemoveEmptyEntries) switch
        {
            [var name] => new(name),
            [var name, var first] when int.TryParse(first, provider, out var index) => new(name, index),
            _ => default,
        };
        return result != default;
    }
}
