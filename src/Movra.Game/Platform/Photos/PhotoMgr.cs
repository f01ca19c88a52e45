namespace Movra.Game;

/// <summary>Hears of a picture.</summary>
public delegate void ImgCallbackFunc(Texture picture);

/// <summary>
/// Gets a picture from the device's camera or gallery. Where there is no gallery, the player picks a file.
/// </summary>
public static class PhotoMgr
{
    private const string Service = "photo";
    private const int MaxFileBytes = 16 << 20;

    public static void TakePhoto(ImgCallbackFunc cb) =>
        Ask(nameof(TakePhoto), cb, static () => Tell("photo_no_camera"));

    public static void OpenGallery(ImgCallbackFunc cb) =>
        Ask(nameof(OpenGallery), cb, () => UIPictureFiles.Show(path => GetPhoto(path, cb)));

    public static bool IsPictureFile(string path) =>
        Path.GetExtension(path).ToUpperInvariant() is ".PNG" or ".JPG" or ".JPEG";

    /// <summary>Reads a picture file, or tells the player that it is of another kind or too large.</summary>
    public static void GetPhoto(string path, ImgCallbackFunc cb)
    {
        if (path.Length == 0)
            return;
        if (Read(path) is { } pixels)
            cb(new Texture(pixels));
        else
            Tell("photo_unfit");
    }

    private static Pixels? Read(string path)
    {
        try
        {
            return IsPictureFile(path) && new FileInfo(path).Length is > 0 and <= MaxFileBytes
                ? Pixels.DecodePhoto(File.ReadAllBytes(path))
                : null;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            return null;
        }
    }

    private static void Ask(string method, ImgCallbackFunc cb, Action unavailable) =>
        DeviceInfo.Current.Services.Request(Service, method, "", (error, path) =>
        {
            if (error == DesktopServices.NotAvailable)
                unavailable();
            else
                GetPhoto(path, cb);
        });

    private static void Tell(string key) => UIMgr.instance.ShowMessage(Localization.Get(key));
}
