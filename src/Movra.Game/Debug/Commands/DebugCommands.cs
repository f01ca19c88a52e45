namespace Movra.Game;

/// <summary>
/// Opens debugging tools when certain words are typed into the chat or the debug menu. The words are defined in the
/// debug settings.
/// </summary>
public static class DebugCommands
{
    /// <returns>True if the text was a debug word, which the chat then doesn't send as a message.</returns>
    public static bool TryRun(string text)
    {
        if (IsWordFor("overlay"))
        {
            DebugInfo.showDebug = true;
            DebugInfo.DumpResourceInfo();
        }
        else if (IsWordFor("exceptions"))
        {
            UIShowException.Show("");
        }
        else if (IsWordFor("socket_log"))
        {
            UIShowWebLog.Show();
        }
        else
        {
            return false;
        }
        return true;

        bool IsWordFor(string tool) => text.Length > 0 && text == DebugSettings.Get("debug_words." + tool);
    }
}
