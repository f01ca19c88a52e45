namespace Movra.Game;

/// <summary>Helper methods for the screens of shops and offers.</summary>
internal static class ShopViews
{
    public const string VipPoints = "icon_vipjifen";

    public static List<(string Id, int Count)> Amounts(JsonTree? tree) =>
        [.. tree?.GetKeys().Select(id => (id, tree.GetInt(id))) ?? []];

    public static int SecondsUntil(int time) => Math.Max(0, time - TimeMgr.instance.GetTimeStamp());

    public static void FillBox(this SceneObject scope, string box, string id, int count) =>
        scope.GetWidget<XZubViewBox>(box).SetItem(id, count);

    public static void ExplainVipPoints(this SceneObject scope, string box) =>
        scope.FindDeep(box).SetListener(static () => UITip.ShowTextTip(Localization.Get("vip_points_tip")));

    public static void CountDown(this SceneObject scope, string label, int seconds, StdCallbackFunc over) =>
        scope.GetWidget<XCountdown>(label).StartCountdown(seconds, over, false);
}
