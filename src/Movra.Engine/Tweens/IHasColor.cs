namespace Movra.Engine.Tweens;

/// <summary>A component that is tinted by a colour.</summary>
public interface IHasColor
{
    Color Color { get; set; }
}
