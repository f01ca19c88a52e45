namespace Movra.Game;

/// <summary>A step of the guide. One without an id belongs to no table and only calls back when it is over.</summary>
public sealed class GuideObj(string id, JsonTree guide)
{
    public string id { get; } = id;

    /// <summary>Its row of the table.</summary>
    public JsonTree guide { get; } = guide;

    /// <summary>Null where the row has a plain text.</summary>
    public JsonTree? actionParam { get; set; } = Keyed(guide, "actionParam3D") ?? Keyed(guide, "actionParam");

    /// <summary>Runs when the step is completed.</summary>
    public StdCallbackFunc? callback { get; set; }

    public string action => guide.GetString("action");

    public string recordId => guide.GetString("recordId");

    public int recordNum => NumberOf(recordId);

    /// <summary>Above 0 where completing the step is remembered.</summary>
    public int isRecord => guide.GetInt("isRecord");

    /// <summary>The steps that open it, between commas.</summary>
    public string depend => guide.GetString("depend");

    /// <summary>Opens only during play, never at a login.</summary>
    public bool noInit => guide.GetBool("noInit");

    public List<string> triggerEvent { get; } = Texts(guide, "triggerEvent");

    public List<string> triggerParam { get; } = Texts(guide, "triggerParam");

    public string actionParamStr =>
        guide.GetString("actionParam3D") is { Length: > 0 } text ? text : guide.GetString("actionParam");

    /// <summary>The number after the "G" of its id.</summary>
    public int order =>
        int.Parse(id.AsSpan(id.IndexOf('G', StringComparison.Ordinal) + 1), CultureInfo.InvariantCulture);

    /// <summary>The number of a record; 0 for a text that is none.</summary>
    public static int NumberOf(string recordId) =>
        int.TryParse(recordId.AsSpan(recordId.IndexOf('_', StringComparison.Ordinal) + 1), CultureInfo.InvariantCulture,
            out var n) ? n : 0;

    /// <summary>The "guide" among a screen's arguments: a step, or only a row.</summary>
    public static GuideObj? Of(JsonTree arguments) =>
        arguments.GetObject("guide") switch { GuideObj step => step, JsonTree row => new GuideObj("", row), _ => null };

    /// <summary>
    /// A list of a row as a tree with the keys "0", "1", ...; tables may write it either way. Null for a text.
    /// </summary>
    public static JsonTree? Keyed(JsonTree row, string key)
    {
        if (row.GetObject(key) is not IList list)
            return row.GetSubJsonTree(key);
        var tree = new JsonTree();
        for (var i = 0; i < list.Count; i++)
            tree[$"{i}"] = list[i];
        return tree;
    }

    public static List<string> Texts(JsonTree row, string key) => row.GetObjectList(key).ConvertAll(JsonTree.TextOf);

    /// <summary>An entry of a row's list; empty where it has none.</summary>
    public static string TextAt(JsonTree row, string key, int index = 0) =>
        Texts(row, key).ElementAtOrDefault(index) ?? "";

    public string Param(int index) => actionParam?.GetString($"{index}") ?? "";
}
