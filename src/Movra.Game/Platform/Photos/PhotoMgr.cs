namespace Movra.Game;

/// <summary>Called with the picture that the player took or selected.</summary>
public delegate void ImgCallbackFunc(Texture picture);

/// <summary>
/// Gets a picture from the device's camera or gallery. If the device has no gallery, the player selects a file.
/// </summary>
public static class PhotoMgr
{
    private const string Service = "photo";
    private const int MaxFileBytes = 16 << 20;

    public static void TakePhoto(ImgCallbackFunc cb) =>
        RequestPhoto(nameof(TakePhoto), cb, static () => ShowMessage("photo_no_camera"));

    public static void OpenGallery(ImgCallbackFunc cb) =>
        RequestPhoto(nameof(OpenGallery), cb, () => UIPictureFiles.Show(path => GetPhoto(path, cb)));

    public static bool IsPictureFile(string path) =>
        Path.GetExtension(path).ToUpperInvariant() is ".PNG" or ".JPG" or ".JPEG";

    /// <summary>
    /// Loads a picture from a file. If the file can't be used, for example because it is too large, a message tells the
    /// player.
    /// </summary>
    public static void GetPhoto(string path, ImgCallbackFunc cb)
    {
        if (path.Length == 0)
            return;
        if (Read(path) is { } pixels)
            cb(new Texture(pixels));
        else
            ShowMessage("photo_unfit");
    }

    private static Bitmap? Read(string path)
    {
        try
        {
            return IsPictureFile(path) && new FileInfo(path).Length is > 0 and <= MaxFileBytes
                ? Bitmap.DecodePhoto(File.ReadAllBytes(path))
                : null;
        }
        catch (Exception exception) when (
            exception is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            return null;
        }
    }

    private static void RequestPhoto(string method, ImgCallbackFunc cb, Action onUnavailable) =>
        DeviceInfo.Current.Services.Request(Service, method, "", (error, path) =>
        {
            if (error == DesktopServices.NotAvailable)
                onUnavailable();
            else
                GetPhoto(path, cb);
        });

    private static void ShowMessage(string key) => UIMgr.instance.ShowMessage(Localization.Get(key));
}
