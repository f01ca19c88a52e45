using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The faults that a server will simulate. Each happens only once, for the first request or message that matches.
/// </summary>
public sealed class FaultPlan
{
    private readonly List<(string? Method, short? Number, Fault Fault)> _planned = [];

    /// <summary>
    /// Changes what the server sends. Called with the action's name or the socket message's number, and the body.
    /// </summary>
    public Action<string, JsonObject>? Distort { get; set; }

    /// <summary>
    /// Simulates the fault for the next requests for an action, such as "ShopAction.buy"; null stands for any action.
    /// </summary>
    public void AddHttpFault(string? method, Fault fault, int times = 1) => Add(method, null, fault, times);

    /// <summary>
    /// Simulates the fault for the next socket messages that the server receives with the given number.
    /// </summary>
    public void AddSocketFault(short number, Fault fault, int times = 1) => Add(null, number, fault, times);

    /// <summary>
    /// Returns a copy of a message, changed by <see cref="Distort"/>; the message itself if <see cref="Distort"/> is
    /// null.
    /// </summary>
    internal JsonObject DistortCopy(string name, JsonObject message)
    {
        if (Distort == null)
            return message;
        var distorted = message.DeepClone().AsObject();
        Distort(name, distorted);
        return distorted;
    }

    public void Clear()
    {
        lock (_planned)
            _planned.Clear();
    }

    internal Fault? TakeHttpFault(string method) =>
        TakeFirst(planned => planned.Number == null && (planned.Method ?? method) == method);

    internal Fault? TakeSocketFault(short number) => TakeFirst(planned => planned.Number == number);

    private void Add(string? method, short? number, Fault fault, int times)
    {
        lock (_planned)
            _planned.AddRange(Enumerable.Repeat((method, number, fault), times));
    }

    private Fault? TakeFirst(Predicate<(string? Method, short? Number, Fault Fault)> matches)
    {
        lock (_planned)
        {
            var index = _planned.FindIndex(matches);
            if (index < 0)
                return null;
            var fault = _planned[index].Fault;
            _planned.RemoveAt(index);
            return fault;
        }
    }
}
