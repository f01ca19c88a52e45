using Movra.Engine.Device;

namespace Movra.Game.Tests.Login;

/// <summary>A phone whose services are there and do what a test wants.</summary>
internal sealed class FakeDeviceServices : IDeviceServices
{
    /// <summary>What was asked of them.</summary>
    public List<string> Calls { get; } = [];

    /// <summary>Answers to requests by method; others stay without one.</summary>
    public Dictionary<string, string> Answers { get; } = [];

    /// <summary>What waits for a request that has no answer yet, in order.</summary>
    public List<Action<string, string>> Waiting { get; } = [];

    /// <summary>What each method was last called with.</summary>
    public Dictionary<string, string[]> Arguments { get; } = [];

    public void Call(string service, string method, params string[] arguments)
    {
        Calls.Add(method);
        Arguments[method] = arguments;
    }

    public string? Ask(string service, string method, params string[] arguments)
    {
        Calls.Add(method);
        return Answers.GetValueOrDefault(method, "");
    }

    public void Request(string service, string method, string argument, Action<string, string> answered)
    {
        Calls.Add($"{method} {argument}");
        if (Answers.TryGetValue(method, out var answer))
            answered("", answer);
        else
            Waiting.Add(answered);
    }

    public bool HasPermission(string permission) => true;

    public void RequestPermission(string permission, Action<bool>? answered = null) => answered?.Invoke(true);
}
