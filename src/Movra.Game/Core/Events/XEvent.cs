namespace Movra.Game;

/// <summary>A named event with its parameters.</summary>
public class XEvent : IResetable
{
    private static readonly SimplePool<XEvent> s_evPool = new();

    /// <summary>The event that callbacks of <c>DelayCall</c> and <c>NextFrame</c> receive.</summary>
    public static readonly XEvent Empty = new();

    public string eventName { get; set; } = "";

    public JsonTree ps { get; set; } = JsonTree.Empty;

    /// <summary>Creates an event. The parameters are alternating keys and values.</summary>
    public static XEvent Create(string name, params ReadOnlySpan<object?> args)
    {
        var e = AllocateEvent();
        e.eventName = name;
        e.ps = JsonTree.Create(args);
        return e;
    }

    public static XEvent AllocateEvent() => s_evPool.Allocate();

    public static void FreeEvent(XEvent e) => s_evPool.Free(e);

    public virtual void Reset()
    {
        eventName = "";
        ps = JsonTree.Empty;
    }
}
