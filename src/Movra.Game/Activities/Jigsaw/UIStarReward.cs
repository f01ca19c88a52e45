namespace Movra.Game;

/// <summary>Shows the result of a solved jigsaw: the stars, the time and the rewards.</summary>
public class UIStarReward : EventScreen
{
    public static void Show(string star, int t, List<JsonTree> syncItem, UIEventCallback? cb) =>
        UIMgr.instance.ShowUI("StarRewardUI", JsonTree.Create("star", star, "t", t, "syncItem", syncItem, "cb", cb));

    /// <summary>Lights the given number of stars in an object's "StarInfo".</summary>
    public static void LightStars(SceneObject scope, int stars)
    {
        foreach (var (i, place) in scope.Need("StarInfo").GetSubObjects().Index())
            place.SetActive("Star", i < stars);
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        LightStars(Object, e.ps.GetInt("star"));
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
