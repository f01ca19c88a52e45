namespace Movra.Game;

/// <summary>Requests that belong to no other feature.</summary>
public class OtherController : XActorBehaviour
{
    public const string SURVEYACTION = "SurveyAction.submit";
    public const string Method_NOT_REVIEW = "UserAction.starNoTips";
    public const string Method_Award_STARRATING = "UserAction.starRating";
    public const string Method_SetChatLang = "ChatAction.setChatLang";
    public const string Method_DelChatLang = "ChatAction.delChatLang";

    /// <summary>Values of <see cref="PingFenState"/> while a reward for a rating is pending.</summary>
    private const int WaitingForMail = 1, WaitingForReturn = 2;

    /// <summary>
    /// A visit to the app store's page only counts as a rating if it lasts longer than this, in seconds.
    /// </summary>
    private const int VisitThresholdSeconds = 9;

    private PropController Store => Object.GetPropController();

    /// <summary>
    /// What the player must still do to get the reward for a rating: 1 to write to support, 2 to return from the app
    /// store's page. 0 if no reward is pending.
    /// </summary>
    [NotInTemplate]
    public int PingFenState { get; set; }

    /// <summary>Claims the reward for a rating.</summary>
    public static void Reward() => GlobalManager.main_actor?.FindOtherController()?.sendAwardStarRating();

    /// <summary>Sends the answers to the questionnaire.</summary>
    public void requestSurvey(string jsonString, UIEventCallback? cb) =>
        Request(SURVEYACTION, JsonTree.Create("content", jsonString), reply =>
        {
            if (reply.GetSubJsonTreeList("syncItem") is { Count: > 0 } items)
                Object.GetZubItemController().FlowAddItem(items);
            Store.SetInt("survey_submit", 1);
            cb?.Invoke(reply);
        });

    /// <summary>Whether the player can answer a questionnaire and get a reward.</summary>
    public bool CheckCanSurvey() =>
        Object.GetFeatureController().CheckFeatureIsUnlock("QUESTION") && CheckAlreadySurvery();

    /// <summary>Whether the questionnaire is still unanswered.</summary>
    public bool CheckAlreadySurvery() => Store.GetInt("survey_submit") == 0;

    /// <summary>Claims the reward for a rating and shows it.</summary>
    public void sendAwardStarRating() => Request(Method_Award_STARRATING, new JsonTree(), static reply =>
    {
        var gains = new JsonTree();
        foreach (var item in reply.GetSubJsonTreeList("syncItem"))
            gains[item.GetString("itemId")] = item.GetInt("diff");
        UITaskReward.ShowGetRewardsFlowToTopLeft(gains, null, null);
    });

    /// <summary>Tells the server that the player doesn't want to be asked for a rating again.</summary>
    public void sendNotReview() =>
        Request(Method_NOT_REVIEW, new JsonTree(), static _ => Log.Info("sendNotReview " + Method_NOT_REVIEW));

    /// <summary>Waits for the event that earns the reward for a rating.</summary>
    /// <param name="state">1 for a message to support, 2 for the return from the app store's page.</param>
    public void RegisterPingFenListen(int state)
    {
        var events = Object.GetEventController();
        if (state == WaitingForMail)
            events.SetEventListener(CommonEventName.OnSendGMEmaliSuccess, this, OnSendGMEmaliSuccess);
        else if (state == WaitingForReturn)
            events.SetEventListener(CommonEventName.OnAppEnterForeground, this, OnAppEnterForeground);
    }

    public void OnAppEnterForeground(XEvent e) =>
        StopWaitingForRating(WaitingForReturn, e.ps.GetInt("keepTime") > VisitThresholdSeconds);

    public void OnSendGMEmaliSuccess(XEvent e) => StopWaitingForRating(WaitingForMail, true);

    /// <summary>Chooses the language into which chat is translated.</summary>
    /// <param name="lang">The short code of the language.</param>
    public void SetLocalDeviceLang(string lang) => Request(Method_SetChatLang, JsonTree.Create("lang", lang), reply =>
    {
        if (this == null)
            return;
        Store.SetString("chat_l", lang, false);
        Object.FindChatController()?.ChangeLanguage(reply);
    });

    /// <summary>Turns off the translation of the chat.</summary>
    public void DelLocalDeviceLang(string lang) =>
        Request(Method_DelChatLang, JsonTree.Create("lang", lang), _ => Store.SetString("chat_l", "", false));

    /// <summary>Reports a use of the augmented-reality view, for the server's statistics.</summary>
    public void ReqStatAR(int type, int index) =>
        Request("ClientAction.statAr", JsonTree.Create("type", type, "index", index), null);

    private void StopWaitingForRating(int state, bool isEarned)
    {
        if (PingFenState != state)
            return;
        if (isEarned)
            Reward();
        PingFenState = 0;
        var events = Object.GetEventController();
        if (state == WaitingForMail)
            events.RemoveEventListener(CommonEventName.OnSendGMEmaliSuccess, this, OnSendGMEmaliSuccess);
        else
            events.RemoveEventListener(CommonEventName.OnAppEnterForeground, this, OnAppEnterForeground);
    }

    private static void Request(string method, JsonTree request, UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request(method, request, (_, _, _, reply) => cb?.Invoke(reply));
}
