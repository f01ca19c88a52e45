namespace Movra.Game;

/// <summary>Requests that belong to no other feature.</summary>
public class OtherController : XActorBehaviour
{
    public const string SURVEYACTION = "SurveyAction.submit";
    public const string Method_NOT_REVIEW = "UserAction.starNoTips";
    public const string Method_Award_STARRATING = "UserAction.starRating";
    public const string Method_SetChatLang = "ChatAction.setChatLang";
    public const string Method_DelChatLang = "ChatAction.delChatLang";

    /// <summary>What the reward for a rating waits for.</summary>
    private const int ForMail = 1, ForReturn = 2;

    /// <summary>Nobody rates the game in less time.</summary>
    private const int ShortestVisit = 9;

    private PropController Store => Object.GetPropController();

    /// <summary>
    /// 0, or what the player has to do for the reward: 1 write to the support, 2 come back from the store's page.
    /// </summary>
    [NotInTemplate]
    public int PingFenState { get; set; }

    /// <summary>Claims the reward for a rating.</summary>
    public static void Reward() => GlobalManager.main_actor?.FindOtherController()?.sendAwardStarRating();

    /// <summary>Sends the answers to the questionnaire.</summary>
    public void requestSurvey(string jsonString, UIEventCallback? cb) =>
        Request(SURVEYACTION, JsonTree.Create("content", jsonString), info =>
        {
            if (info.GetSubJsonTreeList("syncItem") is { Count: > 0 } items)
                Object.GetZubItemController().FlowAddItem(items);
            Store.SetInt("survey_submit", 1);
            cb?.Invoke(info);
        });

    /// <summary>Whether there is a questionnaire with a reward for the player.</summary>
    public bool CheckCanSurvey() =>
        Object.GetFeatureController().CheckFeatureIsUnlock("QUESTION") && CheckAlreadySurvery();

    /// <summary>True until the questionnaire has been answered.</summary>
    public bool CheckAlreadySurvery() => Store.GetInt("survey_submit") == 0;

    public void sendAwardStarRating() => Request(Method_Award_STARRATING, new JsonTree(), static info =>
    {
        var gains = new JsonTree();
        foreach (var item in info.GetSubJsonTreeList("syncItem"))
            gains[item.GetString("itemId")] = item.GetInt("diff");
        UITaskReward.ShowGetRewardsFlowToTopLeft(gains, null, null);
    });

    /// <summary>The player doesn't want to be asked for a rating.</summary>
    public void sendNotReview() =>
        Request(Method_NOT_REVIEW, new JsonTree(), static _ => Log.Info("sendNotReview " + Method_NOT_REVIEW));

    /// <summary>Arms the reward for a rating.</summary>
    public void RegisterPingFenListen(int state)
    {
        var events = Object.GetEventController();
        if (state == ForMail)
            events.SetEventListener(CommonEventName.OnSendGMEmaliSuccess, this, OnSendGMEmaliSuccess);
        else if (state == ForReturn)
            events.SetEventListener(CommonEventName.OnAppEnterForeground, this, OnAppEnterForeground);
    }

    public void OnAppEnterForeground(XEvent e) => Disarm(ForReturn, e.ps.GetInt("keepTime") > ShortestVisit);

    public void OnSendGMEmaliSuccess(XEvent e) => Disarm(ForMail, true);

    /// <summary>Chooses the language into which chat is translated.</summary>
    /// <param name="lang">Its short code.</param>
    public void SetLocalDeviceLang(string lang) => Request(Method_SetChatLang, JsonTree.Create("lang", lang), reply =>
    {
        if (this == null)
            return;
        Store.SetString("chat_l", lang, false);
        Object.FindChatController()?.ChangeLanguage(reply);
    });

    /// <summary>Chat stays as it was written.</summary>
    public void DelLocalDeviceLang(string lang) =>
        Request(Method_DelChatLang, JsonTree.Create("lang", lang), _ => Store.SetString("chat_l", "", false));

    /// <summary>Counts uses of the city over the camera's picture.</summary>
    public void ReqStatAR(int type, int index) =>
        Request("ClientAction.statAr", JsonTree.Create("type", type, "index", index), null);

    private void Disarm(int state, bool isEarned)
    {
        if (PingFenState != state)
            return;
        if (isEarned)
            Reward();
        PingFenState = 0;
        var events = Object.GetEventController();
        if (state == ForMail)
            events.RemoveEventListener(CommonEventName.OnSendGMEmaliSuccess, this, OnSendGMEmaliSuccess);
        else
            events.RemoveEventListener(CommonEventName.OnAppEnterForeground, this, OnAppEnterForeground);
    }

    private static void Request(string method, JsonTree request, UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request(method, request, (_, _, _, info) => cb?.Invoke(info));
}
