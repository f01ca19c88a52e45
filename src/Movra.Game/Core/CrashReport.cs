namespace Movra.Game;

/// <summary>Adds information to the reports of the crash report service.</summary>
public static class CrashReport
{
    public static void SetMetadata(string key, string value) =>
        DeviceInfo.Current.Services.Call("CrashReport", "SetMetadata", key, value);
}
