namespace Movra.Game;

public static partial class XUtil
{
    private const string Messenger = "messengerLib";
    private const string Util = "Util";

    private static IDeviceServices Services => DeviceInfo.Current.Services;

    public static void initUtils()
    {
        Log.Info("initUtils");
        Services.Call(Util, "Init");
        stopService();
    }

    /// <summary>Starts the device service that keeps the program running in the background.</summary>
    public static void startQvtService()
    {
        Log.Info("startQvtService");
        Services.Call(Util, "startQvtService");
    }

    public static void stopService()
    {
        Log.Info("stopService");
        Services.Call(Util, "stopService");
    }

    /// <summary>Makes new files appear in the device's gallery.</summary>
    public static void ScanFile(string[] path, string[] mimeType) =>
        Services.Call("MediaScannerConnection", "scanFile", string.Join(';', path), string.Join(';', mimeType));

    /// <summary>Returns the folder for photos and videos that the player takes in the game.</summary>
    public static string GetDcimDirectory(string subDir)
    {
        Log.Info("call " + Messenger);
        return Services.CallWithResult(Messenger, "getDcimDirectory", subDir)
            ?? Path.Combine(DeviceInfo.Current.PicturesFolder, subDir);
    }

    public static void InsertVideoToMediaStore(string filePath, string subDir)
    {
        Log.Info("call " + Messenger);
        Services.Call(Messenger, "insertVideoToMediaStore", filePath, subDir);
    }
}
