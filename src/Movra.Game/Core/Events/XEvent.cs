namespace Movra.Game;

/// <summary>A named event with its parameters.</summary>
public class XEvent
{
    /// <summary>What delayed and next-frame calls pass.</summary>
    public static readonly XEvent Empty = new();

    public string eventName { get; set; } = "";

    public JsonTree ps { get; set; } = JsonTree.Empty;
}
