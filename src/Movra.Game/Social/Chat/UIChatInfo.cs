/*
 * Works on the message that Show passes as the screen's arguments, so the sender's id, name and
 * text are all read from it. OnStart connects the fixed buttons, while Draw sets up the friend
 * button, whose state can change while the popup is open.
 */
namespace Movra.Game;

/// <summary>Offers actions that concern the sender of a message, such as blocking him.</summary>
public class UIChatInfo : SocialScreen
{
    private const int InChat = 1;

    private string Uid => Args.GetString("uid");

    public static void Show(JsonTree message) => UIMgr.instance.ShowUI("ChatInfoUI", message);

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(Draw, "friendList");
        AddAction("ProfileBtn", () => UIViewLordInfo.Show(Uid));
        AddAction("WriteBtn",
            () => UIReadPersonEmail.ShowConversation(JsonTree.Create("uidk", Uid, "name", Args.GetString("name"))));
        AddAction("ProposeBtn", () => UIChildProposeAccept.ProposeTo(Uid));
        AddAction("BlockBtn", () => Lord.AddBlackMem(Uid, null, true));
        AddAction("ReportBtn", () =>
        {
            // Built from the message before the reason is asked for, and sent only once the player
            // has confirmed one.
            var report = JsonTree.Create("uidk", Uid, "time", Args.GetString("time"), "msg", Args.GetString("content"))
                .ToString();
            UIChatReport.Show(answer =>
                Chat.Report(answer.GetString("type"), InChat, report, static _ => ShowMessage("chat_reported")));
        });

        void AddAction(string button, Action handler) => OnTap(button, () =>
        {
            // Closes first, so the handlers run on a closed popup and still read its arguments.
            CloseUI();
            handler();
        });
    }

    protected override void Draw()
    {
        DrawPortrait(Object, Args);
        SetText("sender", WithAllianceTag(Args.GetString("gSN"), Args.GetString("name")));
        SetActive("ProposeBtn", Player.GetFeatureController().CheckFeatureIsUnlock("B33"));
        var state = Friends.GetFriendBtnState(Uid);
        SetActive("FriendBtn", state != 0);
        xButton("FriendBtn").SetTextKey(
            state switch { 1 => "word_deleteFriend", 2 => "Friend_System_applying", _ => "word_applyFriend" });
        // State 2 only shows a message and leaves the popup open; deleting or asking a friend
        // closes it after the reply.
        Friends.SetFriendBtnListener(state, Uid, xSubObject("FriendBtn"), _ => CloseUI(), null, _ => CloseUI());
    }
}
