using System.Numerics;
using Raylib_cs;

namespace Movra.Engine.Drawing;

/// <summary>Blurs an image on the graphics device.</summary>
internal static class Blur
{
    private static readonly ShaderProperty s_step = "blurStep";

    /// <param name="scratch">A texture of the same size and format, which is overwritten.</param>
    public static void Apply(RenderTexture picture, RenderTexture scratch, int repetitions = 1)
    {
        for (var i = 0; i < repetitions; i++)
        {
            Pass(picture, scratch, Vector4.UnitX);
            Pass(scratch, picture, Vector4.UnitY);
        }
        Rlgl.DisableFramebuffer();
    }

    private static void Pass(RenderTexture source, RenderTexture target, Vector4 direction)
    {
        target.Begin();
        var shader = Shader.Find("Blur");
        shader.Use();
        shader.Set(Shader.MainTexture, source);
        shader.Set(s_step, direction);
        GraphicsDevice.Current.DrawFullscreenQuad();
    }
}
