using Movra.Engine.Assets;

namespace Movra.Engine.Animation;

/// <summary>
/// A named animation of a model. Its length and frame rate are known even if the game runs without a window, because
/// battles depend on them.
/// </summary>
public sealed class Clip : Asset
{
    public Clip(string name, float length, bool isLoop = false, IReadOnlyList<ClipTrack>? tracks = null)
    {
        (Name, Length, IsLoop) = (name, length, isLoop);
        Tracks = tracks ?? [];
    }

    /// <summary>Length in seconds.</summary>
    public float Length { get; }

    /// <summary>Frames per second.</summary>
    public float FrameRate { get; init; } = 30;

    public bool IsLoop { get; }

    public IReadOnlyList<ClipTrack> Tracks { get; }

    /// <summary>The methods that the clip calls, sorted by time.</summary>
    public IReadOnlyList<ClipEvent> Events { get; init; } = [];
}
