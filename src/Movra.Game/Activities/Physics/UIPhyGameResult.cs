namespace Movra.Game;

/// <summary>How a physics level has ended.</summary>
public class UIPhyGameResult : EventScreen
{
    public const string Screen = "PhyGameResultUI";

    private const string GuideTarget = "PhyGame_win";

    public static void Show(string id, bool win) =>
        UIMgr.instance.ShowUI(Screen, JsonTree.Create("id", id, "win", win));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var isWon = e.ps.GetBool("win");
        ThemeViews.Play(isWon ? "phyGame/win" : "phyGame/lose");
        xSubObject("outcome").ShowOnly(isWon ? "won" : "lost");
        Guide("EnterView", nameof(UIPhyGameResult));
        if (!isWon)
            return;
        Object.ShowGoods("ItemList", Table("jiemi_reward", e.ps.GetString("id")).Goods("reward"));
        Guide("RegisteredControl", GuideTarget);
    }

    /// <summary>The level behind it is over, so one of the buttons has to be chosen.</summary>
    public override void OnEscape()
    {
    }

    protected override void OnStart()
    {
        base.OnStart();
        GuideActionManager.AddClickRect(GuideTarget, xSubObject("OK"));
        OnTap("OK", Leave);
        OnTap("exit", () =>
        {
            PhyGameController.ReqGetReward(viewData!.GetString("id"));
            Leave();
        });
        OnTap("retry", () =>
        {
            CloseUI();
            PhyGameController.ResetCurGame();
        });
    }

    private static void Guide(string trigger, string info) =>
        GlobalManager.instance.guideMgr?.TriggerGuide(trigger, info);

    private void Leave()
    {
        CloseUI();
        GlobalManager.instance.PlayBackGroundMusic(ConfigManager.misc.GetString("bgm_main"));
        PhyGameController.EndCurGame();
        Guide("ExitView", nameof(UIPhyGameResult));
    }
}
