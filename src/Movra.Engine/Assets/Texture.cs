using Movra.Engine.Drawing;

namespace Movra.Engine.Assets;

/// <summary>
/// An image that can be drawn. If the game runs without a window, textures from files only know their size.
/// </summary>
public partial class Texture : Asset
{
    protected Texture()
    {
    }

    public Texture(Bitmap pixels) => SetPixels(pixels);

    public int Width { get; protected set; }

    public int Height { get; protected set; }

    /// <summary>
    /// The pixels from which code created the texture. Null for a texture from a file, whose pixels are only on the
    /// graphics device.
    /// </summary>
    public Bitmap? Pixels { get; private set; }

    /// <summary>Replaces the image. Call this again after changing the pixels. The size may change.</summary>
    public void SetPixels(Bitmap pixels)
    {
        Pixels = pixels;
        SetImage(pixels);
    }

    internal static Texture Read(AssetFile file)
    {
        var texture = new Texture();
        var isPacked = file.Extension == PackedPicture.Extension;
        (texture.Width, texture.Height) = isPacked ? PackedPicture.ReadSize(file.Bytes) : Bitmap.ReadSize(file.Bytes);
        if (GameHost.Current.HasWindow)
            texture.SetDeviceMipmaps(
                isPacked ? PackedPicture.Unpack(file.Bytes) : Mipmaps.Create(file.Bytes, texture.Width,
                    texture.Height));
        return texture;
    }

    private void SetImage(Bitmap pixels)
    {
        (Width, Height) = (pixels.Width, pixels.Height);
        SetDevicePixels(pixels.Rgba);
    }
}
