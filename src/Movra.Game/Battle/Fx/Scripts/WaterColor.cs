namespace Movra.Game;

/// <summary>Provides two gradients to all shaders, as the two rows of the texture "_RampTexture".</summary>
public sealed class WaterColor : Component
{
    private const int Width = 512;

    public Gradient? WaterGradient01;
    public Gradient? WaterGradient02;

    public Texture? RampTexture { get; private set; }

    protected override void OnStarted()
    {
        var pixels = new Bitmap(Width, 2);
        for (var i = 0; i < Width; i++)
        {
            pixels[i, 0] = WaterGradient01?.Evaluate(i / (Width - 1f)) ?? Color.White;
            pixels[i, 1] = WaterGradient02?.Evaluate(i / (Width - 1f)) ?? Color.White;
        }

        ShaderGlobals.Current.Set("_RampTexture", RampTexture = new Texture(pixels));
    }
}
