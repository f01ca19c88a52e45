namespace Movra.Game;

/// <summary>
/// A level of the physics puzzle. What happens in it is all in its template; this decides when it is won or lost.
/// </summary>
public class UIPhyGameBase : EventScreen
{
    private const float Cheering = 2;

    private int winNum;

    /// <summary>The screen of the level that is being played.</summary>
    public static string panelName { get; private set; } = "";

    /// <summary>Its row of "jiemi_reward".</summary>
    public string id { get; set; } = "";

    /// <summary>It is won when all of these are dead.</summary>
    public SceneObject[] winObj { get; set; } = [];

    /// <summary>It is lost when one of these is.</summary>
    public SceneObject[] loseObj { get; set; } = [];

    /// <summary>"win" or "lose" once it is over.</summary>
    public string state { get; private set; } = "";

    public static void Show(int index) => UIMgr.instance.ShowUI($"PhyGame_{index}UI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        (PhyGameController.IsPhyGaming, panelName) = (true, uiName);
        GlobalManager.instance.PlayBackGroundMusic("sound/phyGame/phyGameBg");
        UIMgr.instance.CloseUI("LordLevelUpUI");
    }

    public override void OnClose(XEvent e)
    {
        PhyGameController.IsPhyGaming = false;
        base.OnClose(e);
    }

    public override void OnEscape()
    {
    }

    protected override void OnStart()
    {
        base.OnStart();
        var events = GlobalManager.instance.eventService;
        events.SetEventListener(CommonEventName.PhyModelDie, this, e => OnDeath(e.ps.GetSceneObject("go")));
        events.SetEventListener(CommonEventName.PhyWin, this, _ => Win());
        events.SetEventListener(CommonEventName.PhyLose, this, _ => Lose());
    }

    protected void Win()
    {
        if (!End("win"))
            return;
        PhyGameController.ReqGetReward(id);
        foreach (var figure in Object.GetComponentsInChildren<XPhyGameModel>())
            figure.Win();
        StartRoutine(Cheer());

        IEnumerator Cheer()
        {
            yield return Wait.Seconds(Cheering);
            UIPhyGameResult.Show(id, true);
        }
    }

    private void Lose()
    {
        if (End("lose"))
            UIPhyGameResult.Show(id, false);
    }

    private bool End(string outcome)
    {
        if (state.Length > 0 || !IsActive())
            return false;
        state = outcome;
        foreach (var trigger in Object.GetComponentsInChildren<PhyTrigger>())
            trigger.canClick = false;
        return true;
    }

    private void OnDeath(SceneObject? dead)
    {
        if (winObj.Contains(dead))
        {
            if (++winNum == winObj.Length)
                Win();
        }
        else if (loseObj.Contains(dead))
        {
            Lose();
        }
    }
}
