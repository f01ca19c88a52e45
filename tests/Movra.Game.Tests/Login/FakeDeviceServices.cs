using Movra.Engine.Device;

namespace Movra.Game.Tests.Login;

/// <summary>Replaces the services of a phone. Tests set the replies.</summary>
internal sealed class FakeDeviceServices : IDeviceServices
{
    /// <summary>The names of all methods called so far, for requests followed by their argument.</summary>
    public List<string> Calls { get; } = [];

    /// <summary>The replies by method. Requests without a reply wait in <see cref="PendingCallbacks"/>.</summary>
    public Dictionary<string, string> Replies { get; } = [];

    /// <summary>The callbacks of requests that have no reply yet, in order.</summary>
    public List<Action<string, string>> PendingCallbacks { get; } = [];

    /// <summary>The arguments of the last <see cref="Call"/> of each method.</summary>
    public Dictionary<string, string[]> Arguments { get; } = [];

    public void Call(string service, string method, params string[] arguments)
    {
        Calls.Add(method);
        Arguments[method] = arguments;
    }

    public string? CallWithResult(string service, string method, params string[] arguments)
    {
        Calls.Add(method);
        return Replies.GetValueOrDefault(method, "");
    }

    public void Request(string service, string method, string argument, Action<string, string> callback)
    {
        Calls.Add($"{method} {argument}");
        if (Replies.TryGetValue(method, out var reply))
            callback("", reply);
        else
            PendingCallbacks.Add(callback);
    }

    public bool HasPermission(string permission) => true;

    public void RequestPermission(string permission, Action<bool>? callback = null) => callback?.Invoke(true);
}
