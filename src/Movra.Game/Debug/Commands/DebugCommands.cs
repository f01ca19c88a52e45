namespace Movra.Game;

/// <summary>
/// Words that open tools when they are typed into the chat or the debug menu. The settings name them.
/// </summary>
public static class DebugCommands
{
    /// <returns>True when the text was such a word, and is not to be sent.</returns>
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
