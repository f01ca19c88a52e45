using System.Diagnostics.CodeAnalysis;

namespace Movra.Game;

/// <summary>
/// The sprites of an animation. In templates, "firework_red_" means all sprites whose names start like this;
/// "firework_red_ 2" skips the first two.
/// </summary>
/// <param name="NameStarWith">The start of the sprites' names.</param>
/// <param name="StartIndex">The index of the first sprite to show, counted from 0.</param>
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
