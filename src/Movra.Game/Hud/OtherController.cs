namespace Movra.Game;

/// <summary>Requests that belong to no other feature.</summary>
public class OtherController : XActorBehaviour
{
    /// <summary>Whether there is a questionnaire with a reward for the player.</summary>
    public bool CheckCanSurvey() => false;

    /// <summary>Chooses the language into which chat is translated.</summary>
    /// <param name="lang">Its short code.</param>
    public void SetLocalDeviceLang(string lang) => GlobalManager.requestMgr.Request("ChatAction.setChatLang", JsonTree.Create("lang", lang),
        (_, _, _, _) => Object.GetPropController()!.SetString("chat_l", lang));
}
