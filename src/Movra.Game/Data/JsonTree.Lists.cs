namespace Movra.Game;

// Reads lists by path. For a missing value, these methods return a shared empty list, which must not be changed.
public partial class JsonTree
{
    private static readonly List<JsonTree> s_emptyJsList = [];
    private static readonly List<string> s_emptyStringList = [];
    private static readonly List<int> s_emptyIntList = [];
    private static readonly List<float> s_emptyFloatList = [];
    private static readonly List<object?> s_emptyObjectList = [];

    /// <summary>Returns a new list that contains each element as a string.</summary>
    public List<string> GetStringList(string path)
    {
        if (FindValue(path) is not IEnumerable values)
            return SharedEmptyList(s_emptyStringList, "stringList");
        var texts = new List<string>();
        foreach (var value in values)
            texts.Add(ToText(value));
        return texts;
    }

    /// <summary>Returns the stored list itself if it is a list of integers, otherwise a converted copy.</summary>
    public List<int> GetIntList(string path) =>
        GetNumberList(path, ToInt) ?? SharedEmptyList(s_emptyIntList, "s_emptyIntList");

    /// <summary>Returns the stored list itself if it is a list of floats, otherwise a converted copy.</summary>
    public List<float> GetFloatList(string path) =>
        GetNumberList(path, ToFloat) ?? SharedEmptyList(s_emptyFloatList, "s_emptyFloatList");

    /// <summary>
    /// Returns a new list with the trees that a list or tree contains. Other values are left out if the data comes from
    /// a server. Otherwise, they cause an error in the log and an empty result.
    /// </summary>
    public List<JsonTree> GetSubJsonTreeList(string path)
    {
        if (FindValue(path) is not IEnumerable values)
            return SharedEmptyList(s_emptyJsList, "s_emptyJsList");
        if (m_isReceived)
            return [.. GetElements(values).OfType<JsonTree>()];
        try
        {
            return [.. GetElements(values).Cast<JsonTree>()];
        }
        catch (InvalidCastException e)
        {
            Log.Info("error + GetSubJsonTreeList " + path);
            GlobalManager.LogException(e, Create("JsonTree GetSubJsonTreeList", "GetSubJsonTreeList"), true, false);
            return SharedEmptyList(s_emptyJsList, "s_emptyJsList");
        }
    }

    /// <summary>Returns a new list with the elements of a list or the values of a tree.</summary>
    public List<object?> GetObjectList(string path) =>
        FindValue(path) is IEnumerable values
            ? [.. GetElements(values)]
            : SharedEmptyList(s_emptyObjectList, "s_emptyObjectList");

    private static IEnumerable<object?> GetElements(IEnumerable values) =>
        values is JsonTree tree ? tree.Values : values.Cast<object?>();

    private List<T>? GetNumberList<T>(string path, Func<object?, T> convert)
    {
        for (var tree = this; tree is not null; tree = tree.m_prototype)
        {
            switch (tree.FindOwnValue(path))
            {
                case List<T> numbers:
                    return numbers;
                case IEnumerable values:
                    var converted = new List<T>();
                    foreach (var value in values)
                        converted.Add(ReadAs(path, value, default(T)!, convert));
                    return converted;
            }
        }
        return null;
    }

    private static List<T> SharedEmptyList<T>(List<T> list, string name)
    {
        if (list.Count > 0)
        {
            var text = Ostrel.SerializeObject(list);
            list.Clear();
            GlobalManager.LogException(new InvalidOperationException($"{name} is notEmpty:{text}"), null, true, false);
        }
        return list;
    }
}
