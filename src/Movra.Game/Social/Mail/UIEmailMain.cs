namespace Movra.Game;

/// <summary>Shows the tabs of the mailbox, each with its number of unread mails.</summary>
public class UIEmailMain : SocialScreen
{
    public static void Show() => Open("EmailMainUI");

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var tab in MailTab.All)
            OnTap(tab.Name, () => UIEmail.Show(tab.Type));
        OnTap("SupportBtn", AIHelpMgr.ShowConversation);
        SetActive("SupportBtn", AIHelpMgr.IsAvailable);
        Listen("update_mail_num", Draw);
    }

    protected override void Draw()
    {
        SetText("unread", Mail.mailRedNum > 0 ? Text("mail_unread", Mail.mailRedNum) : Text("mail_all_read"));
        foreach (var tab in MailTab.All)
        {
            var tabButton = xSubObject(tab.Name);
            var count = Mail.GetMailRedNumByType(tab.RedType);
            tabButton.SetActive("point", count > 0);
            tabButton.Need("point").SetText("Label", $"{Math.Min(count, 99)}");
        }
    }
}
