namespace Movra.Engine.Tweens;

/// <summary>A component whose opacity can be changed.</summary>
public interface IHasAlpha
{
    float Alpha { get; set; }
}
