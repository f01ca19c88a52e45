namespace Movra.Engine.Device;

/// <summary>A desktop has no phone services, and nothing that would need a permission.</summary>
public sealed class DesktopServices : IDeviceServices
{
    /// <summary>The error of every request.</summary>
    public const string NotAvailable = "not available";

    private readonly HashSet<string> _told = [];

    public void Call(string service, string method, params string[] arguments) => Tell(service);

    public string? Ask(string service, string method, params string[] arguments)
    {
        Tell(service);
        return null;
    }

    public void Request(string service, string method, string argument, Action<string, string> answered)
    {
        Tell(service);
        GameHost.Current.MainThread.Post(() => answered(NotAvailable, ""));
    }

    public bool HasPermission(string permission) => true;

    public void RequestPermission(string permission, Action<bool>? answered = null)
    {
        if (answered != null)
            GameHost.Current.MainThread.Post(() => answered(true));
    }

    private void Tell(string service)
    {
        if (_told.Add(service))
            Log.Info($"the service {service} is not available on a desktop");
    }
}
