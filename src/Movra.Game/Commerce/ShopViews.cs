namespace Movra.Game;

/// <summary>What the screens of shops and offers look up and write again and again.</summary>
internal static class ShopViews
{
    public const string VipPoints = "icon_vipjifen";

    public static JsonTree Table(string name) => ConfigManager.GetConfig(name) ?? JsonTree.Empty;

    public static JsonTree Row(string table, string id) => ConfigManager.GetConfig(table, id) ?? JsonTree.Empty;

    /// <summary>The members of a tree that are trees, in its order.</summary>
    public static IEnumerable<(string Id, JsonTree Row)> Rows(JsonTree? tree) => tree.Branches();

    public static List<(string Id, int Count)> Amounts(JsonTree? tree) => [.. tree?.GetKeys().Select(id => (id, tree.GetInt(id))) ?? []];

    public static string Words(string key, params object[] values) =>
        string.Format(CultureInfo.InvariantCulture, Localization.Get(key), values);

    public static string ItemName(string id) => Localization.Get(Row("item", id).GetString("name"));

    public static string ItemIcon(string id) => Row("item", id).GetString("iconName");

    public static string Grouped(int count) => count.ToString("N0", CultureInfo.InvariantCulture);

    public static int SecondsUntil(int time) => Math.Max(0, time - TimeMgr.instance.GetTimeStamp());

    public static void FillBox(this SceneObject scope, string box, string id, int count) =>
        scope.GetWidget<XZubViewBox>(box)!.SetItem(id, count);

    public static void CountDown(this SceneObject scope, string label, int seconds, StdCallbackFunc over) =>
        scope.GetWidget<XCountdown>(label)!.StartCountdown(seconds, over, false);
}
