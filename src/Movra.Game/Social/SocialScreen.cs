namespace Movra.Game;

/// <summary>Base of the screens that show other lords and what they write.</summary>
public abstract class SocialScreen : PlayerScreen
{
    protected static ZubEmailController Mail => Player.GetComponent<ZubEmailController>()!;

    protected static ChatController Chat => Player.GetChatController();

    protected static FriendController Friends => Player.GetComponent<FriendController>()!;

    protected static ZubUnionController Union => Player.GetUnionController();

    protected static void Open(string screen, params ReadOnlySpan<object?> arguments) =>
        UIMgr.instance.ShowUI(screen, JsonTree.Create(arguments));

    /// <summary>A name behind its alliance's tag, if there is one, ready for a label.</summary>
    protected static string Tagged(string tag, string name) => Markup.Escape(tag == "" ? name : $"[{tag}]{name}");

    /// <summary>False, with a word about it, for a player without an alliance.</summary>
    protected static bool RequireUnion()
    {
        if (!Union.isJoinUnion)
            Tell("guild_NeedAlliance");
        return Union.isJoinUnion;
    }

    /// <summary>Keeps the rows that are there, since these lists are long and change little.</summary>
    protected void Rows<T>(string list, IReadOnlyList<T> items, Action<SceneObject, T> draw)
    {
        var rows = Part<XList>(list);
        rows.Resize(items.Count);
        for (var i = 0; i < items.Count; i++)
            draw(rows[i].Object, items[i]);
    }

    protected void On(string eventName, Action handler) => Player.GetEventController().SetEventListener(eventName, this, _ => handler());

    /// <summary>Draws a lord's head into the kit part "lordface" of that name.</summary>
    protected void DrawFace(SceneObject row, JsonTree lord, string name = "face")
    {
        var picture = row.FindDeep(name)!.GetComponentInChildren<Picture>()!;
        picture.Image = Lord.GetHeadSpriteName(lord.GetString("head"));
        if (lord.GetInt("p_head") == 1 || lord.GetInt("pHead") == 1)
            StartRoutine(Player.GetZubPropController().GetPlayerHead(lord.GetString("uidk", lord.GetString("uid")), picture));
    }

    /// <summary>Draws into a kit part "speech"; gives the side that is shown.</summary>
    protected SceneObject DrawSpeech(SceneObject row, JsonTree speaker, bool isOwn, string name, string text, int time)
    {
        row.Reveal("theirs", !isOwn);
        row.Reveal("ours", isOwn);
        var side = row.FindDeep(isOwn ? "ours" : "theirs")!;
        DrawFace(side, speaker);
        side.Put("speaker", name);
        side.GetWidget<XAge>("age")!.SetTime(time);
        side.Put("said", text);
        return side;
    }

    /// <summary>Offers to copy what a line says while it is pressed for long.</summary>
    protected static void OfferCopy(SceneObject bubble, string content) => EventListener.Of(bubble).LongPress = _ =>
        UICopyContent.Show(0, 0, _ => OtherManager.getInstance().SetSystemCopyContent(content, false), bubble);

    protected void ScrollToEnd() => NextFrame(_ => Part<ScrollView>("scroll").ScrollTo(0, 1));
}
