namespace Movra.Game;

// Message boards, mails to members, and translations.
public partial class ZubUnionController
{
    /// <param name="cb">Called with the reply, whose "content" is the translation.</param>
    public static void Translate(string content, UIEventCallback? cb) =>
        Request("ClientAction2.translateG",
            JsonTree.Create("content", content, "tolang", LocalizationMgr.languageShortCode, "msgId", "0"), reply =>
            {
                if (reply.GetString("content") == content)
                    ShowMessage("no_translation");
                cb?.Invoke(reply);
            });

    public void ViewUnionMessage(string gid, UIEventCallback? cb) =>
        Request("GroupAction.viewGroupMessage", JsonTree.Create("gid", gid), cb);

    public void SendUnionMessage(string gid, string msg, UIEventCallback? cb) =>
        Request("GroupAction.setGroupMessage", JsonTree.Create("gid", gid, "msg", msg), cb);

    public void SendMessageToAllUnionMember(string title, string content, string tp, string fidk, UIEventCallback? cb,
        string mail_id = "")
    {
        var form = JsonTree.Create("title", title, "content", content, "tp", tp, "mail_id", mail_id);
        if (fidk != "")
            form["fidk"] = fidk;
        Request("MailAction.writeMail", form, cb);
    }

    public void WriteEmailToOtherPlayer(string title, string content, string uid, UIEventCallback? cb) =>
        Request("MailAction.writeMail", JsonTree.Create("title", title, "content", content, "fidk", uid, "tp", "1"),
            cb);
}
