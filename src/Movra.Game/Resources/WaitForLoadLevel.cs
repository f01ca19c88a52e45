namespace Movra.Game;

/// <summary>Loads a level with what it needs.</summary>
public class WaitForLoadLevel
{
    /// <summary>What kind of asset a path to preload leads to.</summary>
    public enum enProloadTypes
    {
        Template = 1,
        AudioClip = 2,
        Material = 3,
        Texture = 4,
    }
}
