namespace Movra.Game;

/// <summary>
/// Base class of the physics puzzle's levels. A level's template defines all that happens in it; this class decides
/// when the level is won or lost.
/// </summary>
public class UIPhyGameBase : EventScreen
{
    private const float CheerSeconds = 2;

    private int deadTargets;

    /// <summary>The screen name of the level that was opened last.</summary>
    public static string panelName { get; private set; } = "";

    /// <summary>The level's key in the table "jiemi_reward".</summary>
    public string id { get; set; } = "";

    /// <summary>The figures that must all die for the level to be won.</summary>
    public SceneObject[] winObj { get; set; } = [];

    /// <summary>The figures that must survive. The level is lost as soon as one of them dies.</summary>
    public SceneObject[] loseObj { get; set; } = [];

    /// <summary>The level's result, "win" or "lose"; empty while it is being played.</summary>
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
        if (!TryEnd("win"))
            return;
        PhyGameController.ReqGetReward(id);
        foreach (var figure in Object.GetComponentsInChildren<XPhyGameModel>())
            figure.Win();
        StartRoutine(Cheer());

        IEnumerator Cheer()
        {
            yield return Wait.Seconds(CheerSeconds);
            UIPhyGameResult.Show(id, true);
        }
    }

    private void Lose()
    {
        if (TryEnd("lose"))
            UIPhyGameResult.Show(id, false);
    }

    private bool TryEnd(string result)
    {
        if (state.Length > 0 || !IsActive())
            return false;
        state = result;
        foreach (var trigger in Object.GetComponentsInChildren<PhyTrigger>())
            trigger.canClick = false;
        return true;
    }

    private void OnDeath(SceneObject? dead)
    {
        if (winObj.Contains(dead))
        {
            if (++deadTargets == winObj.Length)
                Win();
        }
        else if (loseObj.Contains(dead))
        {
            Lose();
        }
    }
}
