namespace Movra.Game;

/// <summary>Lists the mails of one tab.</summary>
public class UIEmail : SocialScreen
{
    private int Type => Args.GetInt("type");

    public static void Show(int type) => Open("EmailUI", "type", type);

    /// <summary>Reloads the mails of the tab.</summary>
    [Callable]
    public void OnEvent()
    {
        var requestedType = Type;
        Mail.GetMailTypeAllData(requestedType, WhileOpen(mails =>
        {
            if (requestedType == Type)
                DrawMails(mails);
        }), true);
    }

    [Callable]
    public void DrawMails(JsonTree mails)
    {
        var unread = mails.SubTrees().Count(static mail => mail.Row.GetInt("is_read") == 0);
        SetActive("Tip", mails.IsEmpty);
        SetText("count", unread > 0 ? Text("mail_unread", unread) : Text("mail_all_read"));
        var view = xWidget<ScrollView>("scroll");
        var (isScrolled, hiddenBelow) = (view.Panel.ClipOffset.Y != 0, view.HiddenBelow);
        List("mails").Refill(
            [.. mails.SubTrees().Select(static mail => mail.Row).OrderByDescending(static mail => mail.GetInt("date"))],
            DrawMail);
        // Scrolls by the height of new mails, which are added at the top, so that the mails in view stay where they
        // are.
        if (isScrolled)
            view.ScrollBy(new Vector2(0, view.HiddenBelow - hiddenBelow), instant: true);
    }

    protected override void OnStart()
    {
        base.OnStart();
        Listen("update_mail_num", OnEvent);
    }

    protected override void Draw()
    {
        var tab = MailTab.FindByType(Type);
        SetText("tab", Text("mail_tab_" + tab.Name));
        SetText("count", "");
        xWidget<Sprite>("emblem").SetSpriteName(tab.Icon);
        SetActive("Tip", false);
        xWidget<XList>("mails").Clear();
        xWidget<ScrollView>("scroll").ResetPosition();
        OnEvent();
    }

    private void DrawMail(SceneObject row, JsonTree mail)
    {
        var isFromLord = mail.GetString("uidk") != "";
        row.SetActive("face", isFromLord);
        row.SetActive("kind", !isFromLord);
        if (isFromLord)
            DrawPortrait(row, mail);
        row.GetWidget<Sprite>("kind").SetSpriteName(MailText.GetIcon(mail));
        row.SetText("subject", MailText.GetTitle(mail));
        row.SetText("preview", MailText.GetBody(mail).ReplaceLineEndings(" "));
        row.GetWidget<XAge>("age").SetTime(mail.GetInt("date"));
        row.SetActive("point", mail.GetInt("is_read") == 0);
        row.SetListener(Read);
        row.Need("face").SetListener(Read);

        void Read() => UIReadLetterEmail.Show(mail.GetString("mailId"), Type, null);
    }
}
