namespace Movra.Engine.Device;

/// <summary>
/// What reaches out of the program to phone functions, app stores, sign-in, sharing and analytics. Services and methods
/// go by the names that their makers gave them. An adapter for a real service is put into <see cref="DeviceInfo.Services"/>.
/// </summary>
public interface IDeviceServices
{
    /// <summary>
    /// Calls a method without waiting, in the order of the calls. What it has to say comes later through
    /// <see cref="DeviceInfo.Deliver"/>.
    /// </summary>
    void Call(string service, string method, params string[] arguments);

    /// <summary>Calls a method that answers at once; null when there is no such service here.</summary>
    string? Ask(string service, string method, params string[] arguments);

    /// <summary>
    /// Starts something that takes its time, like a purchase. The call gets an error text, empty after a success, and
    /// an answer. It comes on the main thread, in a later frame.
    /// </summary>
    void Request(string service, string method, string argument, Action<string, string> answered);

    bool HasPermission(string permission);

    /// <summary>Asks the player for a permission. The call hears the decision in a later frame.</summary>
    void RequestPermission(string permission, Action<bool>? answered = null);
}
