namespace Movra.Game;

/// <summary>Darkens the screen except for a hole, for example around the button that a hint explains.</summary>
public sealed class XTextureWithScreenMask : XSpriteTexture
{
    private static readonly ShaderProperty s_hole = "_Ps";
    private static readonly Texture s_whitePixel = new(new Bitmap(1, 1, [255, 255, 255, 255]));

    /// <summary>The picture's texture or, if none is set, a white pixel for a plain colour.</summary>
    public override Texture MainTexture => base.MainTexture ?? s_whitePixel;

    /// <summary>
    /// Cuts a round hole around a point in the UI's world space. The radius and the width of the soft edge are in
    /// units. A radius of 0 cuts no hole.
    /// </summary>
    public void SetMaskCenter(float center_x, float center_y, float radius, float fadeRadius) =>
        SetHole("MaskScreenCircle", center_x, center_y, radius, fadeRadius);

    /// <summary>
    /// Cuts a rectangular hole around a point in the UI's world space. Width and height are half of the hole's sides,
    /// as fractions of the screen.
    /// </summary>
    public void SetRectCenter(float center_x, float center_y, float halfWidth, float halfHeight) =>
        SetHole("MaskScreenRect", center_x, center_y, halfWidth, halfHeight);

    /// <summary>Creates a material with the given shader, unless the picture already uses that shader.</summary>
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
