namespace Movra.Engine.Tweens;

/// <summary>A component that can be tinted.</summary>
public interface IHasColor
{
    Color Color { get; set; }
}
