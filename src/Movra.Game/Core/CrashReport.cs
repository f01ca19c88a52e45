namespace Movra.Game;

/// <summary>What the crash report service tells with a crash.</summary>
public static class CrashReport
{
    public static void SetMetadata(string key, string value) =>
        DeviceInfo.Current.Services.Call("CrashReport", "SetMetadata", key, value);
}
