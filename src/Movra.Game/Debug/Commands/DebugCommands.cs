namespace Movra.Game;

/// <summary>
/// Opens debugging tools when certain words are typed into the chat or the debug menu. The words are defined in the
/// debug settings.
/// </summary>
public static class DebugCommands
{
    /// <returns>Whether the text was one of these words. The chat then doesn't send it as a message.</returns>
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
