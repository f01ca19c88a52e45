namespace Movra.Game;

/// <summary>Saves what the camera on its object has drawn into its texture.</summary>
public sealed class CameraScreenCapture : Component
{
    /// <param name="type">"tga" or "jpg"; anything else is PNG.</param>
    public void SaveRenderTexture(string filename, string type)
    {
        if (Object.GetComponent<Camera>()?.Target?.Read() is not { } pixels)
            return;
        AtomicFile.Write(filename,
            type switch { "tga" => pixels.ToTga(), "jpg" => pixels.ToJpeg(), _ => pixels.ToPng() });
    }
}
