namespace Movra.Game;

/// <summary>Asks the player for a review, using the platform's own dialog, when the server requests it.</summary>
public class ReviewController : XActorBehaviour
{
    /// <summary>Reports the player's choice to the server, and fires the event "review".</summary>
    /// <param name="choice">The player's choice: "0" for no rating, "1" for later, "2" for now.</param>
    public static void AskReviewResult(string choice)
    {
        GlobalManager.requestMgr.Request("review/reviewResult",
            JsonTree.Create("select_result", choice, "os", "android"), null);
        GlobalManager.instance.eventService.FireEvent("review", JsonTree.Create("result", choice));
    }

    /// <summary>Asks for a review after a delay if the server has requested one and no tutorial is running.</summary>
    public void CheckAskForReview(float delaySecToShow)
    {
        var isRequested = Object.GetPropController().GetBool("review.ask_review");
        Log.Info($"check review:{isRequested}");
        if (isRequested && !TaskController.isGuiding && !GlobalManager.instance.guideMgr.IsInGuide()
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
