namespace Movra.Game;

/// <summary>Shows the result of a solved jigsaw: the stars, the time and the rewards.</summary>
public class UIStarReward : EventScreen
{
    public static void Show(string stars, int seconds, List<JsonTree> syncItem, UIEventCallback? cb) =>
        UIMgr.instance.ShowUI("StarRewardUI",
            JsonTree.Create("star", stars, "t", seconds, "syncItem", syncItem, "cb", cb));

    /// <summary>Lights the given number of stars in an object's "StarInfo".</summary>
    public static void LightStars(SceneObject parent, int stars)
    {
        foreach (var (i, starObject) in parent.Need("StarInfo").GetSubObjects().Index())
            starObject.SetActive("Star", i < stars);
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
