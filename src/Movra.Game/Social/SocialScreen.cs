namespace Movra.Game;

/// <summary>Base class of the screens that show other lords and their messages.</summary>
public abstract class SocialScreen : PlayerScreen
{
    protected static ChatController Chat => Player.GetChatController();

    protected static FriendController Friends => Player.Need<FriendController>();

    /// <summary>Returns whether the player is in an alliance. If not, shows a message.</summary>
    protected static bool CheckUnion()
    {
        if (!Union.isJoinUnion)
            ShowMessage("guild_NeedAlliance");
        return Union.isJoinUnion;
    }

    /// <summary>
    /// Fills the template "speech" with a message. Returns the visible part of the template: "ours" for the player's
    /// own messages, "theirs" for all others.
    /// </summary>
    protected SceneObject DrawSpeech(SceneObject row, JsonTree speaker, bool isOwn, string name, string text, int time)
    {
        row.SetActive("theirs", !isOwn);
        row.SetActive("ours", isOwn);
        var side = row.Need(isOwn ? "ours" : "theirs");
        DrawPortrait(side, speaker);
        side.SetText("speaker", name);
        side.GetWidget<XAge>("age").SetTime(time);
        side.SetText("said", text);
        return side;
    }

    /// <summary>
    /// Follows the link that has been tapped in a message, or <paramref name="firstLink"/> if the tap missed all links.
    /// </summary>
    protected static void FollowTappedLink(SceneObject speech, string firstLink) =>
        Links.Follow(
            speech.GetWidget<Label>("said").LinkAt(PointerEvents.Current.Pointer.WorldPoint) ?? firstLink);

    /// <summary>Shows a "Copy" button when a message is pressed for a long time.</summary>
    protected static void CopyOnLongPress(SceneObject bubble, string content) =>
        EventListener.GetOrAdd(bubble).LongPress = _ =>
        UICopyContent.Show(0, 0, _ => OtherManager.getInstance().SetSystemCopyContent(content, false), bubble);
}
