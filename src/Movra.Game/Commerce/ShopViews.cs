namespace Movra.Game;

/// <summary>Helper methods for the screens of shops and offers.</summary>
internal static class ShopViews
{
    public const string VipPointsIcon = "icon_vipjifen";

    public static List<(string Id, int Count)> GetCounts(JsonTree? tree) =>
        [.. tree?.GetKeys().Select(id => (id, tree.GetInt(id))) ?? []];

    public static int SecondsUntil(int time) => Math.Max(0, time - TimeMgr.instance.GetTimeStamp());

    public static void FillBox(this SceneObject parent, string box, string id, int count) =>
        parent.GetWidget<XZubViewBox>(box).SetItem(id, count);

    public static void ExplainVipPoints(this SceneObject parent, string box) =>
        parent.FindDeep(box).SetListener(static () => UITip.ShowTextTip(Localization.Get("vip_points_tip")));

    public static void CountDown(this SceneObject parent, string label, int seconds, StdCallbackFunc onEnd) =>
        parent.GetWidget<XCountdown>(label).StartCountdown(seconds, onEnd, false);
}
