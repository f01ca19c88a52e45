namespace Movra.Game;

/// <summary>Helpers for the screens about troops and defence.</summary>
internal static class TroopViews
{
    /// <summary>Fills a list with pairs of a name and a value.</summary>
    public static void FillNameValues(this XList list, IEnumerable<(string Key, string Value)> values) =>
        list.Refill([.. values], static (row, nameValue) =>
            row.Need<XNameAndNum>().SetNameAndNumInfo(nameValue.Key, NumberFormat.Grouped(nameValue.Value)));

    /// <summary>Shows the full picture of a soldier. If it can't be loaded, the previous picture stays.</summary>
    public static void ShowSoldier(this SceneObject parent, string childName, string textureName)
    {
        if (textureName.Length > 0 && ResourceManager.LoadTexture("texture/soldier/" + textureName) is { } texture)
            parent.GetWidget<Picture>(childName).Texture = texture;
    }

    /// <summary>Shows whether a type of soldier fights at close or long range.</summary>
    public static void ShowRange(this SceneObject parent, string childName, JsonTree row)
    {
        if (row.GetInt("range") is (1 or 2) and var range)
            parent.SetText(childName, Localization.Get(range == 2 ? "longRange_suggest" : "infantry_suggest"));
    }
}
