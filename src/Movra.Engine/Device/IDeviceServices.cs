namespace Movra.Engine.Device;

/// <summary>
/// Access to phone functions, app stores, sign-in, sharing and analytics. Services and methods have the names given by
/// their providers. To support a real service, set <see cref="DeviceInfo.Services"/> to an adapter for it.
/// </summary>
public interface IDeviceServices
{
    /// <summary>
    /// Calls a method without waiting for a result. Calls are carried out in order. A service can reply later with <see
    /// cref="DeviceInfo.DeliverMessage"/>.
    /// </summary>
    void Call(string service, string method, params string[] arguments);

    /// <summary>Calls a method and returns its result, or null if the service isn't available.</summary>
    string? CallWithResult(string service, string method, params string[] arguments);

    /// <summary>
    /// Starts a longer operation, such as a purchase. The callback receives an error text (empty after a success) and
    /// the result. It runs on the main thread in a later frame.
    /// </summary>
    void Request(string service, string method, string argument, Action<string, string> callback);

    bool HasPermission(string permission);

    /// <summary>Asks the player for a permission. The callback receives the decision in a later frame.</summary>
    void RequestPermission(string permission, Action<bool>? callback = null);
}
