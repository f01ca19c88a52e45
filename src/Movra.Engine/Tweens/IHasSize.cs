namespace Movra.Engine.Tweens;

/// <summary>A component with a size in whole units.</summary>
public interface IHasSize
{
    int Width { get; set; }

    int Height { get; set; }
}
