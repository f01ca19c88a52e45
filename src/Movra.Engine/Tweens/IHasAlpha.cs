namespace Movra.Engine.Tweens;

/// <summary>A component that can be faded, with what it shows.</summary>
public interface IHasAlpha
{
    float Alpha { get; set; }
}
