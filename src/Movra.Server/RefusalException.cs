using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Ends an action with an error code that clients know. Everything that the action has changed is undone.
/// </summary>
internal sealed class RefusalException(string code, JsonObject? info = null, bool notice = false) : Exception(code)
{
    public string Code => Message;

    public JsonObject? Info => info;

    /// <summary>Whether a client whose sign-in fails shows the code's text instead of a general message.</summary>
    public bool IsShownToPlayer => notice;

    /// <summary>Returns an exception for a request that no correct client sends.</summary>
    public static RefusalException Impossible() => new("msg_impossible_check");
}
