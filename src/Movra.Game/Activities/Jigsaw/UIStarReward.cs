namespace Movra.Game;

/// <summary>A picture has been laid: its stars, its time and what it brings.</summary>
public class UIStarReward : EventScreen
{
    public static void Show(string star, int t, List<JsonTree> syncItem, UIEventCallback? cb) =>
        UIMgr.instance.ShowUI("StarRewardUI", JsonTree.Create("star", star, "t", t, "syncItem", syncItem, "cb", cb));

    /// <summary>Lights the first of the stars in an object's "StarInfo".</summary>
    public static void Light(SceneObject scope, int stars)
    {
        foreach (var (i, place) in scope.Need("StarInfo").GetSubObjects().Index())
            place.SetActive("Star", i < stars);
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Light(Object, e.ps.GetInt("star"));
        Object.ShowGains("List", e.ps.GetSubJsonTreeList("syncItem"));
        SetText("Des",
            Text(List("List").count > 0 ? "word_succeed_reward1" : "word_succeed_reward2", e.ps.GetInt("t")));
    }

    public override void OnEscape()
    {
        viewData?.GetUIEventCallback("cb")?.Invoke(new JsonTree());
        CloseUI();
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("getBtn", OnEscape);
    }
}
