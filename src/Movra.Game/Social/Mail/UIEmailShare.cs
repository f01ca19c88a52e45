namespace Movra.Game;

/// <summary>Posts a battle report to a channel of the chat.</summary>
[RequiresChild("Channel1", typeof(Button))]
public class UIEmailShare : SocialScreen
{
    public static void Show(JsonTree mail) => UIMgr.instance.ShowUI("EmailShareUI", mail);

    protected override void Draw()
    {
        SetText("subject", MailText.GetTitle(Args));
        foreach (var channel in Enumerable.Range(ChatController.WorldChannel, ChatController.LanguageChannel))
            OnTap($"Channel{channel}", () => SendMsg(channel));
    }

    private void SendMsg(int channel)
    {
        CloseUI();
        if (channel == ChatController.UnionChannel && !Union.isJoinUnion)
        {
            UIFunctionButton.OpenWindow("UNION", null);
            return;
        }
        Chat.SendChat(channel, "", JsonTree.Create(
            "chatType", ChatController.EmailShare, "battle_id", Args.GetString("mailId"), "type", MailTab.Battle,
            "titleKey", JsonTree.Create("key", Args.GetString("key") + "_title")).ToString());
        ShowMessage("mail_shared");
    }
}
