namespace Movra.Game;

/// <summary>
/// A step of the guide. A step that isn't in the table has no id, and completing it only calls the callback.
/// </summary>
public sealed class GuideObj(string id, JsonTree guide)
{
    public string id { get; } = id;

    /// <summary>The step's row in the table.</summary>
    public JsonTree guide { get; } = guide;

    /// <summary>
    /// The action's parameters. A list has the keys "0", "1", ... Null if the row contains a plain text or no
    /// parameters.
    /// </summary>
    public JsonTree? actionParam { get; set; } = ListAsTree(guide, "actionParam3D") ?? ListAsTree(guide, "actionParam");

    /// <summary>Called when the step is completed.</summary>
    public StdCallbackFunc? callback { get; set; }

    public string action => guide.GetString("action");

    public string recordId => guide.GetString("recordId");

    public int recordNum => ParseRecordNumber(recordId);

    /// <summary>Above 0 if completing the step saves the progress.</summary>
    public int isRecord => guide.GetInt("isRecord");

    /// <summary>The ids of other steps, separated by commas. This step opens when one of them is completed.</summary>
    public string depend => guide.GetString("depend");

    /// <summary>
    /// Whether the step opens only when another step is completed, and not again when the saved progress is loaded at a
    /// login.
    /// </summary>
    public bool noInit => guide.GetBool("noInit");

    public List<string> triggerEvent { get; } = Texts(guide, "triggerEvent");

    public List<string> triggerParam { get; } = Texts(guide, "triggerParam");

    public string actionParamStr =>
        guide.GetString("actionParam3D") is { Length: > 0 } text ? text : guide.GetString("actionParam");

    /// <summary>The number after the "G" in the step's id.</summary>
    public int order =>
        int.Parse(id.AsSpan(id.IndexOf('G', StringComparison.Ordinal) + 1), CultureInfo.InvariantCulture);

    /// <summary>
    /// Returns the number in a record id, such as 12 for "RecordId_12". Returns 0 if the text isn't a record id.
    /// </summary>
    public static int ParseRecordNumber(string recordId) =>
        int.TryParse(recordId.AsSpan(recordId.IndexOf('_', StringComparison.Ordinal) + 1), CultureInfo.InvariantCulture,
            out var n) ? n : 0;

    /// <summary>
    /// Returns the step that is passed as "guide" in a screen's arguments. If only a row was passed, returns a step
    /// without an id.
    /// </summary>
    public static GuideObj? FromArguments(JsonTree arguments) =>
        arguments.GetObject("guide") switch { GuideObj step => step, JsonTree row => new GuideObj("", row), _ => null };

    /// <summary>
    /// Returns a list in a row as a tree with the keys "0", "1", ... Returns a tree unchanged, and null for a plain
    /// text.
    /// </summary>
    public static JsonTree? ListAsTree(JsonTree row, string key)
    {
        if (row.GetObject(key) is not IList list)
            return row.GetSubJsonTree(key);
        var tree = new JsonTree();
        for (var i = 0; i < list.Count; i++)
            tree[$"{i}"] = list[i];
        return tree;
    }

    public static List<string> Texts(JsonTree row, string key) => row.GetObjectList(key).ConvertAll(JsonTree.ToText);

    /// <summary>Returns one entry of a list in a row, or an empty string if the list is shorter.</summary>
    public static string TextAt(JsonTree row, string key, int index = 0) =>
        Texts(row, key).ElementAtOrDefault(index) ?? "";

    public string Param(int index) => actionParam?.GetString($"{index}") ?? "";
}
