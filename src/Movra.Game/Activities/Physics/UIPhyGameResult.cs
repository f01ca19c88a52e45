namespace Movra.Game;

/// <summary>Shows whether a physics level has been won or lost, and the reward for winning.</summary>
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
        ThemeViews.PlaySound(isWon ? "phyGame/win" : "phyGame/lose");
        xSubObject("outcome").ShowOnly(isWon ? "won" : "lost");
        TriggerTutorial("EnterView", nameof(UIPhyGameResult));
        if (!isWon)
            return;
        Object.ShowGoods("ItemList", Table("jiemi_reward", e.ps.GetString("id")).Goods("reward"));
        TriggerTutorial("RegisteredControl", GuideTarget);
    }

    /// <summary>
    /// Does nothing: the level behind this screen is over, so the player has to choose one of the buttons.
    /// </summary>
    public override void OnEscape()
    {
    }

    protected override void OnStart()
    {
        base.OnStart();
        GuideActionManager.AddClickRect(GuideTarget, xSubObject("OK"));
        OnTap("OK", CloseLevel);
        OnTap("exit", () =>
        {
            PhyGameController.ReqGetReward(viewData!.GetString("id"));
            CloseLevel();
        });
        OnTap("retry", () =>
        {
            CloseUI();
            PhyGameController.ResetCurGame();
        });
    }

    private static void TriggerTutorial(string trigger, string target) =>
        GlobalManager.instance.guideMgr?.TriggerGuide(trigger, target);

    private void CloseLevel()
    {
        CloseUI();
        UIMain.PlayMusic();
        PhyGameController.EndCurGame();
        TriggerTutorial("ExitView", nameof(UIPhyGameResult));
    }
}
