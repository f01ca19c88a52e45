namespace Movra.Game;

/// <summary>What the screens of troops and defence write again and again.</summary>
internal static class TroopViews
{
    /// <summary>Fills a list of names with their values.</summary>
    public static void FillFacts(this XList list, IEnumerable<(string Key, string Value)> facts) =>
        list.Refill([.. facts], static (row, fact) =>
            row.Need<XNameAndNum>().SetNameAndNumInfo(fact.Key, NumberFormat.Grouped(fact.Value)));

    /// <summary>A soldier from head to foot. A picture that can't be loaded leaves the one before.</summary>
    public static void ShowSoldier(this SceneObject scope, string picture, string head)
    {
        if (head.Length > 0 && ResourceManager.LoadTexture("texture/soldier/" + head) is { } texture)
            scope.GetWidget<Picture>(picture).Texture = texture;
    }

    /// <summary>Tells whether a kind fights near or far.</summary>
    public static void ShowRange(this SceneObject scope, string label, JsonTree row)
    {
        if (row.GetInt("range") is (1 or 2) and var range)
            scope.SetText(label, Localization.Get(range == 2 ? "longRange_suggest" : "infantry_suggest"));
    }
}
