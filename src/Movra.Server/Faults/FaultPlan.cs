using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Faults to come, each used up by the requests that it is meant for.</summary>
public sealed class FaultPlan
{
    private readonly List<(string? Method, short? Number, Fault Fault)> _planned = [];

    /// <summary>
    /// Changes what the server tells: its answers by the action's name, its socket messages by their number.
    /// </summary>
    public Action<string, JsonObject>? Distort { get; set; }

    /// <summary>The next requests of the HTTP method answer with the fault; null stands for any method.</summary>
    public void Http(string? method, Fault fault, int times = 1) => Add(method, null, fault, times);

    /// <summary>The next socket messages of the number are answered with the fault.</summary>
    public void Socket(short number, Fault fault, int times = 1) => Add(null, number, fault, times);

    /// <summary>What a client is told in place of an answer or message.</summary>
    internal JsonObject Tell(string name, JsonObject message)
    {
        if (Distort == null)
            return message;
        var told = message.DeepClone().AsObject();
        Distort(name, told);
        return told;
    }

    public void Clear()
    {
        lock (_planned)
            _planned.Clear();
    }

    internal Fault? TakeHttp(string method) =>
        Take(planned => planned.Number == null && (planned.Method ?? method) == method);

    internal Fault? TakeSocket(short number) => Take(planned => planned.Number == number);

    private void Add(string? method, short? number, Fault fault, int times)
    {
        lock (_planned)
            _planned.AddRange(Enumerable.Repeat((method, number, fault), times));
    }

    private Fault? Take(Predicate<(string? Method, short? Number, Fault Fault)> meant)
    {
        lock (_planned)
        {
            var index = _planned.FindIndex(meant);
            if (index < 0)
                return null;
            var fault = _planned[index].Fault;
            _planned.RemoveAt(index);
            return fault;
        }
    }
}
