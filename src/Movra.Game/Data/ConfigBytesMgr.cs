/*
 * Keeps binary tables in one static dictionary, keyed by file name without directory or extension.
 * GetConfig reduces the name to that key, reads the table on a miss and returns the stored array
 * itself, so a caller that writes to it changes the table for later callers.
 */
namespace Movra.Game;

/// <summary>Binary tables, which are loaded when they are first needed.</summary>
public sealed class ConfigBytesMgr : XSmartBehaviour
{
    private static readonly Dictionary<string, byte[]> m_scripts = [];

    public static byte[]? GetConfig(string scriptName)
    {
        var name = Path.GetFileNameWithoutExtension(scriptName);
        __CheckLoad(name);
        return m_scripts.GetValueOrDefault(name);
    }

    /// <summary>
    /// Uses the name as it stands, so it must already be the bare key.
    /// </summary>
    public static void UnloadConfig(string scriptName) => m_scripts.Remove(scriptName);

    public static void __CheckLoad(string name)
    {
        if (!m_scripts.ContainsKey(name))
            LoadBytesScript(name);
    }

    /// <summary>Loads a table and keeps it. Returns false if it doesn't exist.</summary>
    public static bool LoadBytesScript(string name)
    {
        name = Path.GetFileNameWithoutExtension(name);
        if (_LoadScriptAsBytes(name) is { } bytes)
        {
            // Failures aren't stored, so the next GetConfig tries to read the table again.
            m_scripts[name] = bytes;
            return true;
        }
        Log.Error("fail to load " + name);
        return false;
    }

    public static byte[]? _LoadScriptAsBytes(string name)
    {
        try
        {
            return ResourceManager.LoadBytesFromZip(name);
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
            return null;
        }
    }

    protected override void OnCreated() => m_scripts.Clear();
}
