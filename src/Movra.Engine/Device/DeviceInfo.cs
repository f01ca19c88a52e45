using System.Diagnostics;
using System.Net.NetworkInformation;
using System.Runtime.InteropServices;
using Movra.Engine.Preferences;

namespace Movra.Engine.Device;

/// <summary>The machine that the game runs on, and the ways out of the program.</summary>
public sealed class DeviceInfo
{
    private const string IdKey = "device_id";

    public static DeviceInfo Current => GameHost.Current.Service<DeviceInfo>();

    public IDeviceServices Services { get; set; } = new DesktopServices();

    /// <summary>"Windows", "MacOS" or "Linux".</summary>
    public string Platform { get; } = OperatingSystem.IsWindows()
        ? "Windows"
        : OperatingSystem.IsMacOS() ? "MacOS" : "Linux";

    public string Model { get; } = $"{RuntimeInformation.OSDescription} {RuntimeInformation.OSArchitecture}";

    public int MemoryMegabytes { get; } = (int)Math.Min(int.MaxValue,
        GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    /// <summary>
    /// The English name of the system's language, "ChineseSimplified" or "ChineseTraditional" for Chinese, or
    /// "Unknown".
    /// </summary>
    public string Language { get; } = SystemLanguage.NameOf(SystemLanguage.FindLocale());

    /// <summary>The name under which the program is known to servers.</summary>
    public string PackageId { get; set; } = "movra.desktop";

    /// <summary>
    /// The same in every run: drawn at the first start and kept where only the user can read it, since guests sign in
    /// with it.
    /// </summary>
    public string UniqueId
    {
        get
        {
            var secrets = SecretStore.Current;
            if (secrets.GetString(IdKey) is { Length: > 0 } known)
                return known;
            var id = Guid.NewGuid().ToString("N");
            secrets.SetString(IdKey, id);
            secrets.SaveSoon();
            return id;
        }
    }

    /// <summary>Set when the game's server runs on this machine, which is then always within reach.</summary>
    public bool HasLocalServer { get; set; }

    /// <summary>Tells whether the machine has a network.</summary>
    public Func<bool> HasNetwork { get; set; } = NetworkInterface.GetIsNetworkAvailable;

    public Reachability Reachability =>
        HasLocalServer || HasNetwork() ? Reachability.Local : Reachability.None;

    /// <summary>The folder for what the game keeps.</summary>
    public string DataFolder => GameHost.Current.Options.DataFolder;

    /// <summary>
    /// A folder for pictures and films that the player should find again: among his own, where there is a window.
    /// </summary>
    public string PicturesFolder
    {
        get
        {
            // His own may not exist yet.
            var pictures = !GameHost.Current.HasWindow ? "" : Environment.GetFolderPath(
                Environment.SpecialFolder.MyPictures, Environment.SpecialFolderOption.DoNotVerify);
            return Path.Combine(pictures.Length > 0 ? pictures : DataFolder, "Movra");
        }
    }

    /// <summary>The address that was opened last.</summary>
    public string LastUrl { get; private set; } = "";

    /// <summary>
    /// Opens a page in the system's browser. Addresses come from servers and other players, so only absolute http and
    /// https ones are let through: anything else could start programs.
    /// </summary>
    public bool OpenUrl(string url)
    {
        if (!Uri.TryCreate(url.Trim(), UriKind.Absolute, out var address)
            || (address.Scheme != Uri.UriSchemeHttp && address.Scheme != Uri.UriSchemeHttps))
        {
            Log.Warning($"not opened, because it is no web address: {url}");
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
    /// Hands the word of an outside service to the components of an object that have a <see cref="CallableAttribute">callable</see>
    /// method of that name. Safe on any thread; nobody there is no error.
    /// </summary>
    public void Deliver(string objectPath, string method, string text)
    {
        var host = GameHost.Current;
        host.MainThread.Post(() =>
        {
            if (host.Scenes.Find(objectPath) is { } receiver)
                receiver.SendMessage(method, text);
        });
    }
}
