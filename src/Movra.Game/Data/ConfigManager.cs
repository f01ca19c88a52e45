using System.Diagnostics.CodeAnalysis;

namespace Movra.Game;

/// <summary>
/// The tables of the game's rules, read at first use and kept for the run. Whoever changes a row clones it first:
/// tables and rows are frozen.
/// </summary>
public sealed partial class ConfigManager : XSmartBehaviour
{
    private static readonly Dictionary<string, JsonTree?> m_scripts = [];
    private static List<string> scriptNames = [];
    private static JsonTree? m_misc;
    private static JsonTree? m_formula;
    private static JsonTree? m_scriptFix = JsonTree.Empty;

    public static ConfigManager instance { get; private set; } = null!;

    /// <summary>Values for tuning; empty until the table can be had.</summary>
    public static JsonTree misc => (m_misc ??= GetConfig("misc")) ?? JsonTree.Empty;

    public static JsonTree? formula => m_formula ??= GetConfig("formula");

    /// <summary>A whole table, or null.</summary>
    public static JsonTree? GetConfig(string scriptName)
    {
        var name = Path.GetFileNameWithoutExtension(GetScriptName(scriptName));
        __CheckLoad(name);
        return Freeze(m_scripts.GetValueOrDefault(name));
    }

    /// <summary>A row of a table, or null.</summary>
    public static JsonTree? GetConfig(string scriptName, string? key) =>
        string.IsNullOrEmpty(key) ? null : Freeze(GetConfig(scriptName)?.GetSubJsonTree(key));

    public static JsonTree? GetConfig(string scriptName, int key) =>
        GetConfig(scriptName, key.ToString(CultureInfo.InvariantCulture));

    /// <summary>A whole table; empty when there is none.</summary>
    public static JsonTree Table(string scriptName) => GetConfig(scriptName) ?? JsonTree.Empty;

    /// <summary>A row of a table; empty when there is none.</summary>
    public static JsonTree Row(string scriptName, string? key) => GetConfig(scriptName, key) ?? JsonTree.Empty;

    /// <summary>Names the tables that <see cref="Preload"/> reads, in place of those named before.</summary>
    public static void AddPreloadScriptNames(List<string> names) => scriptNames = names;

    /// <summary>
    /// Takes over the publisher's changes to the tables, and reports early which of the named tables are broken.
    /// </summary>
    public static void Preload()
    {
        // Names that were resolved before the tables had come know no war zones.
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

    /// <summary>Forgets all tables: those that were read before newer ones had come.</summary>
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

    /// <summary>Reads one table as it stands, without keeping it.</summary>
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

    /// <summary>Reads a table with the publisher's changes and keeps it; false when that fails.</summary>
    public static bool LoadJsonScript(string name)
    {
        name = Path.GetFileNameWithoutExtension(name);
        try
        {
            if (!TryReadChanged(name, out var table))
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

    private static bool TryReadChanged(string name, out JsonTree? table)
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
