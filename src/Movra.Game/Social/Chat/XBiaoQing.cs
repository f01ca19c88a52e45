namespace Movra.Game;

/// <summary>
/// Shows an emoticon. A click fires an event, so that the screen can add the emoticon to a text. On the main screen, a
/// click does nothing.
/// </summary>
public class XBiaoQing : XUIBehaviour
{
    /// <summary>The screens that show emoticons.</summary>
    public enum XBQ_VIEW
    {
        ChatUI = 0,
        UIMainUI = 1,
        StrongestUnionDiplomaticMessageUI = 4,
    }

    public void SetID(string id, XBQ_VIEW view)
    {
        xWidget<Sprite>("icon").SetSpriteName("emoji_" + id);
        if (view != XBQ_VIEW.UIMainUI)
            Object.SetListener(() =>
            {
                ChatController.CountEmoticonUse(id);
                GlobalManager.main_actor!.FireEvent(
                    CommonEventName.Send_BiaoQing, JsonTree.Create("bqId", $"{{e{id}}}", "bq_form", (int)view));
            });
    }
}
