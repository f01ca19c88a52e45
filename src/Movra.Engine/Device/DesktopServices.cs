namespace Movra.Engine.Device;

/// <summary>Device services for a desktop, which has no phone functions and needs no permissions.</summary>
public sealed class DesktopServices : IDeviceServices
{
    /// <summary>The error text that every request receives.</summary>
    public const string NotAvailable = "not available";

    private readonly HashSet<string> _loggedServices = [];

    public void Call(string service, string method, params string[] arguments) => LogOnce(service);

    public string? CallWithResult(string service, string method, params string[] arguments)
    {
        LogOnce(service);
        return null;
    }

    public void Request(string service, string method, string argument, Action<string, string> callback)
    {
        LogOnce(service);
        GameHost.Current.MainThread.Post(() => callback(NotAvailable, ""));
    }

    public bool HasPermission(string permission) => true;

    public void RequestPermission(string permission, Action<bool>? callback = null)
    {
        if (callback != null)
            GameHost.Current.MainThread.Post(() => callback(true));
    }

    private void LogOnce(string service)
    {
        if (_loggedServices.Add(service))
            Log.Info($"the service {service} is not available on a desktop");
    }
}
