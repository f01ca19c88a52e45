using Movra.Engine.Drawing;

namespace Movra.Engine.Assets;

/// <summary>A picture. Without a window it still knows its size and, when made from pixels, those.</summary>
public partial class Texture : Asset
{
    protected Texture()
    {
    }

    public Texture(Pixels pixels) => Apply(pixels);

    public int Width { get; protected set; }

    public int Height { get; protected set; }

    /// <summary>
    /// The pixels from which code made the texture; null for one out of a file, which lives on the device only.
    /// </summary>
    public Pixels? Pixels { get; private set; }

    /// <summary>Shows pixels that have changed since, or others of any size.</summary>
    public void Apply(Pixels pixels)
    {
        Pixels = pixels;
        Show(pixels);
    }

    internal static Texture Read(AssetFile file)
    {
        var texture = new Texture();
        var isPacked = file.Extension == PackedPicture.Extension;
        (texture.Width, texture.Height) = isPacked ? PackedPicture.ReadSize(file.Bytes) : Pixels.ReadSize(file.Bytes);
        if (GameHost.Current.HasWindow)
            texture.SetDeviceMipmaps(
                isPacked ? PackedPicture.Unpack(file.Bytes) : Mipmaps.Create(file.Bytes, texture.Width,
                    texture.Height));
        return texture;
    }

    private void Show(Pixels pixels)
    {
        (Width, Height) = (pixels.Width, pixels.Height);
        SetDevicePixels(pixels.Rgba);
    }
}
