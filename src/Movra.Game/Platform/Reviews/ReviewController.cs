namespace Movra.Game;

/// <summary>Asks for a review by the platform's own prompt, when the server says that it is time.</summary>
public class ReviewController : XActorBehaviour
{
    /// <param name="idx">"0" no rating, "1" later, "2" now.</param>
    public static void AskReviewResult(string idx)
    {
        GlobalManager.requestMgr.Request("review/reviewResult",
            JsonTree.Create("select_result", idx, "os", "android"), null);
        GlobalManager.instance.eventService.FireEvent("review", JsonTree.Create("result", idx));
    }

    public void CheckAskForReview(float delaySecToShow)
    {
        var isTime = Object.GetPropController().GetBool("review.ask_review");
        Log.Info($"check review:{isTime}");
        if (isTime && !TaskController.isGuiding && !GlobalManager.instance.guideMgr.IsInGuide()
            && ResourceManager.serverConfig.GetBool("use_review"))
            DelayCall(delaySecToShow, static _ => Prompt(), "Error From ReviewController.CheckAskForReview, ");
    }

    private static void Prompt()
    {
        var texts = JsonTree.Create(
            "title", Localization.Get("s_ask_for_review_title"),
            "content", Localization.Get("s_ask_for_review_content"),
            "answers", ((string[])["no_rate", "rate_later", "rate_now"]).Select(key => Localization.Get(key)).ToList());
        DeviceInfo.Current.Services.Request("review", "prompt", texts.ToString(), static (error, answer) =>
        {
            if (error.Length == 0)
                AskReviewResult(answer);
        });
    }
}
