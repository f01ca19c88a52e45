using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Ends an action with an error code that the client knows; nothing that the action did stays.</summary>
internal sealed class RefusalException(string code, JsonObject? info = null, bool notice = false) : Exception(code)
{
    public string Code => Message;

    public JsonObject? Info => info;

    /// <summary>The client shows the code's text as a notice of its own.</summary>
    public bool Notice => notice;

    /// <summary>For what no sound client asks.</summary>
    public static RefusalException Impossible() => new("msg_impossible_check");
}
