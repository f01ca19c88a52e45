namespace Movra.Game;

// Lists by path. Nobody adds to a list that he got for an absent value: it is shared.
public partial class JsonTree
{
    private static readonly List<JsonTree> s_emptyJsList = [];
    private static readonly List<string> s_emptyStringList = [];
    private static readonly List<int> s_emptyIntList = [];
    private static readonly List<float> s_emptyFloatList = [];
    private static readonly List<object?> s_emptyObjectList = [];

    /// <summary>A new list with the text of each element.</summary>
    public List<string> GetStringList(string path)
    {
        if (ValueAt(path) is not IEnumerable values)
            return Shared(s_emptyStringList, "stringList");
        var texts = new List<string>();
        foreach (var value in values)
            texts.Add(TextOf(value));
        return texts;
    }

    /// <summary>The stored list itself when it is one of integers, else a converted copy.</summary>
    public List<int> GetIntList(string path) => NumberList(path, ToInt) ?? Shared(s_emptyIntList, "s_emptyIntList");

    /// <summary>The stored list itself when it is one of floats, else a converted copy.</summary>
    public List<float> GetFloatList(string path) =>
        NumberList(path, ToFloat) ?? Shared(s_emptyFloatList, "s_emptyFloatList");

    /// <summary>
    /// A new list with the trees of a list or a tree. One that holds anything else is reported and reads as empty; of a
    /// server's list, only what is no tree is left out.
    /// </summary>
    public List<JsonTree> GetSubJsonTreeList(string path)
    {
        if (ValueAt(path) is not IEnumerable values)
            return Shared(s_emptyJsList, "s_emptyJsList");
        if (m_isReceived)
            return [.. Elements(values).OfType<JsonTree>()];
        try
        {
            return [.. Elements(values).Cast<JsonTree>()];
        }
        catch (InvalidCastException e)
        {
            Log.Info("error + GetSubJsonTreeList " + path);
            GlobalManager.LogException(e, Create("JsonTree GetSubJsonTreeList", "GetSubJsonTreeList"), true, false);
            return Shared(s_emptyJsList, "s_emptyJsList");
        }
    }

    /// <summary>A new list with the elements of a list or the values of a tree.</summary>
    public List<object?> GetObjectList(string path) =>
        ValueAt(path) is IEnumerable values ? [.. Elements(values)] : Shared(s_emptyObjectList, "s_emptyObjectList");

    private static IEnumerable<object?> Elements(IEnumerable values) =>
        values is JsonTree tree ? tree.Values : values.Cast<object?>();

    private List<T>? NumberList<T>(string path, Func<object?, T> convert)
    {
        for (var tree = this; tree is not null; tree = tree.m_prototype)
        {
            switch (tree.OwnValue(path))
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

    private static List<T> Shared<T>(List<T> list, string name)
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
