using Movra.Engine.Assets;

namespace Movra.Engine.Animation;

/// <summary>
/// A movement of a model, by name. Its length and frame rate are known without a window too: battles count by them.
/// </summary>
public sealed class Clip : Asset
{
    public Clip(string name, float length, bool isLoop = false, IReadOnlyList<ClipTrack>? tracks = null)
    {
        (Name, Length, IsLoop) = (name, length, isLoop);
        Tracks = tracks ?? [];
    }

    /// <summary>Seconds.</summary>
    public float Length { get; }

    /// <summary>Frames a second.</summary>
    public float FrameRate { get; init; } = 30;

    public bool IsLoop { get; }

    public IReadOnlyList<ClipTrack> Tracks { get; }

    /// <summary>In order of time.</summary>
    public IReadOnlyList<ClipEvent> Events { get; init; } = [];
}
