namespace Movra.Game;

/// <summary>
/// Opens debugging tools when certain words are typed into the chat or the debug menu. The debug settings define the
/// words.
/// </summary>
public static class DebugCommands
{
    /// <returns>Whether the text was such a word. It is then not sent as a chat message.</returns>
    public static bool TryRun(string text)
    {
        if (Is("overlay"))
        {
            DebugInfo.showDebug = true;
            DebugInfo.DumpResourceInfo();
        }
        else if (Is("exceptions"))
        {
            UIShowException.Show("");
        }
        else if (Is("socket_log"))
        {
            UIShowWebLog.Show();
        }
        else
        {
            return false;
        }
        return true;

        bool Is(string tool) => text.Length > 0 && text == DebugSettings.Get("debug_words." + tool);
    }
}
