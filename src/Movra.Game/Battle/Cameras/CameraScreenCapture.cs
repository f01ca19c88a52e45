namespace Movra.Game;

/// <summary>Saves the image in the camera's render texture to a file.</summary>
public sealed class CameraScreenCapture : Component
{
    /// <param name="type">"tga" or "jpg"; anything else is PNG.</param>
    public void SaveRenderTexture(string filename, string type)
    {
        if (Object.GetComponent<Camera>()?.Target?.ReadPixels() is not { } pixels)
            return;
        AtomicFile.Write(filename,
            type switch { "tga" => pixels.ToTga(), "jpg" => pixels.ToJpeg(), _ => pixels.ToPng() });
    }
}
