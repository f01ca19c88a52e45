namespace Movra.Game;

/// <summary>What can be done about the sender of a line.</summary>
public class UIChatInfo : SocialScreen
{
    private const int InChat = 1;

    private string Uid => Args.GetString("uid");

    public static void Show(JsonTree line) => UIMgr.instance.ShowUI("ChatInfoUI", line);

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(Draw, "friendList");
        Offer("ProfileBtn", () => UIViewLordInfo.Show(Uid));
        Offer("WriteBtn",
            () => UIReadPersonEmail.ShowWith(JsonTree.Create("uidk", Uid, "name", Args.GetString("name"))));
        Offer("ProposeBtn", () => UIChildProposeAccept.ProposeTo(Uid));
        Offer("BlockBtn", () => Lord.AddBlackMem(Uid, null, true));
        Offer("ReportBtn", () =>
        {
            var line = JsonTree.Create("uidk", Uid, "time", Args.GetString("time"), "msg", Args.GetString("content"))
                .ToString();
            UIChatReport.Show(answer =>
                Chat.Report(answer.GetString("type"), InChat, line, static _ => ShowMessage("chat_reported")));
        });

        void Offer(string button, Action handler) => OnTap(button, () =>
        {
            CloseUI();
            handler();
        });
    }

    protected override void Draw()
    {
        DrawFace(Object, Args);
        SetText("sender", Tagged(Args.GetString("gSN"), Args.GetString("name")));
        SetActive("ProposeBtn", Player.GetFeatureController().CheckFeatureIsUnlock("B33"));
        var state = Friends.GetFriendBtnState(Uid);
        SetActive("FriendBtn", state != 0);
        xButton("FriendBtn").SetTextKey(
            state switch { 1 => "word_deleteFriend", 2 => "Friend_System_applying", _ => "word_applyFriend" });
        Friends.SetFriendBtnListener(state, Uid, xSubObject("FriendBtn"), _ => CloseUI(), null, _ => CloseUI());
    }
}
