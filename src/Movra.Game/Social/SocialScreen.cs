namespace Movra.Game;

/// <summary>Base of the screens that show other lords and what they write.</summary>
public abstract class SocialScreen : PlayerScreen
{
    protected static ChatController Chat => Player.GetChatController();

    protected static FriendController Friends => Player.Need<FriendController>();

    /// <summary>False, with a word about it, for a player without an alliance.</summary>
    protected static bool CheckUnion()
    {
        if (!Union.isJoinUnion)
            ShowMessage("guild_NeedAlliance");
        return Union.isJoinUnion;
    }

    /// <summary>Draws into a kit part "speech"; gives the side that is shown.</summary>
    protected SceneObject DrawSpeech(SceneObject row, JsonTree speaker, bool isOwn, string name, string text, int time)
    {
        row.SetActive("theirs", !isOwn);
        row.SetActive("ours", isOwn);
        var side = row.Need(isOwn ? "ours" : "theirs");
        DrawFace(side, speaker);
        side.SetText("speaker", name);
        side.GetWidget<XAge>("age").SetTime(time);
        side.SetText("said", text);
        return side;
    }

    /// <summary>Offers to copy what a line says while it is pressed for long.</summary>
    protected static void OfferCopy(SceneObject bubble, string content) => EventListener.Of(bubble).LongPress = _ =>
        UICopyContent.Show(0, 0, _ => OtherManager.getInstance().SetSystemCopyContent(content, false), bubble);
}
