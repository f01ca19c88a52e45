using System.Diagnostics;
using System.Net.NetworkInformation;
using System.Runtime.InteropServices;
using Movra.Engine.Preferences;

namespace Movra.Engine.Device;

/// <summary>The machine that the game runs on, with its folders, browser and device services.</summary>
public sealed class DeviceInfo
{
    private const string IdKey = "device_id";

    public static DeviceInfo Current => GameHost.Current.GetService<DeviceInfo>();

    public IDeviceServices Services { get; set; } = new DesktopServices();

    /// <summary>"Windows", "MacOS" or "Linux".</summary>
    public string Platform { get; } = OperatingSystem.IsWindows()
        ? "Windows"
        : OperatingSystem.IsMacOS() ? "MacOS" : "Linux";

    public string Model { get; } = $"{RuntimeInformation.OSDescription} {RuntimeInformation.OSArchitecture}";

    public int MemoryMegabytes { get; } = (int)Math.Min(int.MaxValue,
        GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    /// <summary>
    /// English name of the system's language, such as "German". Chinese is "ChineseSimplified" or "ChineseTraditional",
    /// and a language that isn't listed is "Unknown".
    /// </summary>
    public string Language { get; } = SystemLanguage.NameOf(SystemLanguage.FindLocale());

    /// <summary>The program's identifier, as reported to servers.</summary>
    public string PackageId { get; set; } = "movra.desktop";

    /// <summary>
    /// Identifies this installation. It is created at random when first needed and stored as a secret, because guests
    /// sign in with it.
    /// </summary>
    public string UniqueId
    {
        get
        {
            var secrets = SecretStore.Current;
            if (secrets.GetString(IdKey) is { Length: > 0 } storedId)
                return storedId;
            var id = Guid.NewGuid().ToString("N");
            secrets.SetString(IdKey, id);
            secrets.SaveInBackground();
            return id;
        }
    }

    /// <summary>Whether the game's server runs on this machine and is therefore always reachable.</summary>
    public bool HasLocalServer { get; set; }

    /// <summary>Function that returns whether the machine is connected to a network.</summary>
    public Func<bool> HasNetwork { get; set; } = NetworkInterface.GetIsNetworkAvailable;

    public Reachability Reachability =>
        HasLocalServer || HasNetwork() ? Reachability.Local : Reachability.None;

    /// <summary>The folder in which the game stores its data.</summary>
    public string DataFolder => GameHost.Current.Options.DataFolder;

    /// <summary>
    /// The folder for saved images and videos. It is in the user's pictures folder, where players can find it, or in
    /// the data folder if the game runs without a window.
    /// </summary>
    public string PicturesFolder
    {
        get
        {
            // DoNotVerify also returns a folder that doesn't exist yet.
            var pictures = !GameHost.Current.HasWindow ? "" : Environment.GetFolderPath(
                Environment.SpecialFolder.MyPictures, Environment.SpecialFolderOption.DoNotVerify);
            return Path.Combine(pictures.Length > 0 ? pictures : DataFolder, "Movra");
        }
    }

    /// <summary>The URL that was opened last. Without a window, URLs are only stored here and not opened.</summary>
    public string LastUrl { get; private set; } = "";

    /// <summary>
    /// Opens a page in the system's browser and returns whether that worked. URLs can come from servers and other
    /// players, so only absolute HTTP and HTTPS URLs are allowed; others could start programs.
    /// </summary>
    public bool OpenUrl(string url)
    {
        if (!Uri.TryCreate(url.Trim(), UriKind.Absolute, out var address)
            || (address.Scheme != Uri.UriSchemeHttp && address.Scheme != Uri.UriSchemeHttps))
        {
            Log.Warning($"not opened, because this is not a web address: {url}");
            return false;
        }
        LastUrl = address.AbsoluteUri;
        if (!GameHost.Current.HasWindow)
            return true;
        try
        {
            using var _ = Process.Start(new ProcessStartInfo(LastUrl) { UseShellExecute = true });
            return true;
        }
        catch (Exception e) when (e is System.ComponentModel.Win32Exception or InvalidOperationException)
        {
            Log.Warning($"no browser could be started: {e.Message}");
            return false;
        }
    }

    /// <summary>
    /// Passes a message from an external service to an object. This calls the <see
    /// cref="CallableAttribute">callable</see> method with the given name on the object's components. Does nothing if
    /// there is no such object. Can be called from any thread.
    /// </summary>
    public void DeliverMessage(string objectPath, string method, string text)
    {
        var host = GameHost.Current;
        host.MainThread.Post(() =>
        {
            if (host.Scenes.Find(objectPath) is { } receiver)
                receiver.SendMessage(method, text);
        });
    }
}
