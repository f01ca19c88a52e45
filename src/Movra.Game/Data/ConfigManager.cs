using System.Diagnostics.CodeAnalysis;

namespace Movra.Game;

/// <summary>
/// Loads the tables with the game's rules when they are first needed, and keeps them. Tables and rows are frozen: to
/// change a row, clone it first.
/// </summary>
public sealed partial class ConfigManager : XSmartBehaviour
{
    private static readonly Dictionary<string, JsonTree?> m_scripts = [];
    private static List<string> scriptNames = [];
    private static JsonTree? m_misc;
    private static JsonTree? m_formula;
    private static JsonTree? m_scriptFix = JsonTree.Empty;

    public static ConfigManager instance { get; private set; } = null!;

    /// <summary>The table of miscellaneous settings, or an empty tree if it can't be loaded.</summary>
    public static JsonTree misc => (m_misc ??= GetConfig("misc")) ?? JsonTree.Empty;

    public static JsonTree? formula => m_formula ??= GetConfig("formula");

    /// <summary>Returns a whole table, or null if it doesn't exist.</summary>
    public static JsonTree? GetConfig(string scriptName)
    {
        var name = Path.GetFileNameWithoutExtension(GetScriptName(scriptName));
        __CheckLoad(name);
        return Freeze(m_scripts.GetValueOrDefault(name));
    }

    /// <summary>Returns a row of a table, or null if it doesn't exist.</summary>
    public static JsonTree? GetConfig(string scriptName, string? key) =>
        string.IsNullOrEmpty(key) ? null : Freeze(GetConfig(scriptName)?.GetSubJsonTree(key));

    public static JsonTree? GetConfig(string scriptName, int key) =>
        GetConfig(scriptName, key.ToString(CultureInfo.InvariantCulture));

    /// <summary>Returns a whole table, or an empty tree if it doesn't exist.</summary>
    public static JsonTree Table(string scriptName) => GetConfig(scriptName) ?? JsonTree.Empty;

    /// <summary>Returns a row of a table, or an empty tree if it doesn't exist.</summary>
    public static JsonTree Row(string scriptName, string? key) => GetConfig(scriptName, key) ?? JsonTree.Empty;

    /// <summary>Sets the names of the tables that <see cref="Preload"/> reads.</summary>
    public static void AddPreloadScriptNames(List<string> names) => scriptNames = names;

    /// <summary>
    /// Reads the preload tables, so that errors in them are logged early. Keeps only "script_fix", which lists the
    /// publishers' changes to other tables.
    /// </summary>
    public static void Preload()
    {
        // The war zones are read again when they are next needed, because their table may not have been available
        // before.
        warZoneDic = null;
        foreach (var name in scriptNames)
        {
            var table = __LoadScript(name);
            if (name == "script_fix")
                m_scriptFix = table;
        }
    }

    public static bool IsLoaded(string name) => m_scripts.ContainsKey(name);

    public static void UnloadConfig(string scriptName) => m_scripts.Remove(scriptName);

    /// <summary>Unloads all tables, so that they are read again when they are next needed.</summary>
    public static void UnloadAll()
    {
        m_scripts.Clear();
        m_misc = m_formula = null;
        warZoneDic = null;
    }

    public static void __CheckLoad(string name)
    {
        if (!m_scripts.ContainsKey(name))
            LoadJsonScript(name);
    }

    /// <summary>
    /// Reads a table from its file, without applying a publisher's changes and without keeping it. Returns null on
    /// failure.
    /// </summary>
    public static JsonTree? __LoadScript(string name)
    {
        Log.Info("load script " + name);
        name = Path.GetFileNameWithoutExtension(name);
        try
        {
            var text = ResourceManager.LoadTextFromZip(name);
            if (text == "")
                return null;
            if (JsonTree.Parse(text) is { } table)
                return table;
            Log.Error("fail to parse json " + name);
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
        }
        return null;
    }

    /// <summary>Loads a table with the publisher's changes and keeps it. Returns false on failure.</summary>
    public static bool LoadJsonScript(string name)
    {
        name = Path.GetFileNameWithoutExtension(name);
        try
        {
            if (!TryReadWithChanges(name, out var table))
                return false;
            m_scripts[name] = table;
            return true;
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
            m_scripts[name] = JsonTree.Empty;
            return false;
        }
    }

    protected override void OnCreated()
    {
        instance = this;
        UnloadAll();
        scriptNames = [];
        m_scriptFix = JsonTree.Empty;
    }

    private static bool TryReadWithChanges(string name, out JsonTree? table)
    {
        var publisher = ResourceManager.serverConfig.GetString("publisher_name");
        var change = publisher == "" ? null : m_scriptFix?.GetSubJsonTree(name);
        switch (change?.GetInt("ex_mode") ?? 0)
        {
            case 0:
                return TryRead(name, out table);
            case 1:
                var replacement = change!.GetString(publisher, name);
                if (!TryRead(replacement, out table))
                    return false;
                Log.Info("replace with " + replacement);
                return true;
            case 2:
                table = __LoadScript(name);
                var extension = change!.GetString(publisher);
                if (extension == "")
                    return true;
                if (!TryRead(extension, out var rows))
                    return false;
                (table
                    ?? throw new InvalidOperationException($"no table {name} that {extension} could extend")).Replace(
                        rows);
                Log.Info("extend with " + extension);
                return true;
            default:
                table = null;
                return true;
        }
    }

    private static bool TryRead(string name, [NotNullWhen(true)] out JsonTree? table)
    {
        table = __LoadScript(name);
        if (table is null)
            Log.Error("fail to load " + name);
        return table is not null;
    }

    private static JsonTree? Freeze(JsonTree? tree)
    {
        if (tree is not null)
            tree.frozen = true;
        return tree;
    }
}
