namespace Movra.Game;

/// <summary>A shade over the screen with a hole that shows what it is about.</summary>
public sealed class XTextureWithScreenMask : XSpriteTexture
{
    private static readonly ShaderProperty s_hole = "_Ps";
    private static readonly Texture s_plain = new(new Pixels(1, 1, [255, 255, 255, 255]));

    /// <summary>Without a picture of its own it is one plain colour.</summary>
    public override Texture MainTexture => base.MainTexture ?? s_plain;

    /// <summary>Cuts a round hole around a point of the UI world, in units; none for a radius of 0.</summary>
    public void SetMaskCenter(float center_x, float center_y, float radius, float fadeRadius) =>
        SetHole("MaskScreenCircle", center_x, center_y, radius, fadeRadius);

    /// <summary>Cuts a hole around a point of the UI world whose half sides are parts of the screen.</summary>
    public void SetRectCenter(float center_x, float center_y, float width, float height) =>
        SetHole("MaskScreenRect", center_x, center_y, width, height);

    /// <summary>Draws with a shader, unless it does so already.</summary>
    public void Init(string shader)
    {
        if (Material == null || Material.Shader.Name != shader)
            Material = new Material(shader);
    }

    private void SetHole(string shader, float x, float y, float z, float w)
    {
        Init(shader);
        var center = GlobalManager.uiCamera.WorldToViewport(new Vector3(x, y, 0));
        Material!.Set(s_hole, new Vector4(center.X, center.Y, z, w));
    }
}
