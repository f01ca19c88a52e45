using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed class MailAction : GameAction
{
    private const int MaxTitleLength = 60, MaxTextLength = 1000, MaxStarred = 100;
    private const int ToLord = 1, ToAlliance = 3, ToSupport = 6;

    /// <summary>The player id under which mails to the support are stored.</summary>
    private const long SupportMailbox = 0;

    private JsonObject RequestedMail =>
        Mailbox.Find(Tx, Player.Id, Form.Int("mail")) ?? throw new RefusalException("mail_gone");

    /// <summary>
    /// Returns the mails in a tab, without their battle reports and with only the last message of each thread. Clients
    /// request the rest when the player opens a mail.
    /// </summary>
    public void getMailInfo()
    {
        var mails = Mailbox.GetMails(Tx, Player.Id, Form.Int("type"));
        foreach (var mail in mails)
        {
            mail.Remove("report");
            if (mail["thread"] is JsonArray messages)
                messages.RemoveRange(0, messages.Count - 1);
        }
        Reply["mail_list"] = new JsonArray([.. mails]);
    }

    public void readMail()
    {
        Reply.Merge(RequestedMail);
        Sql.Run("UPDATE letters SET is_read = 1 WHERE id = @0", Reply.Long("mailId"));
        Mailbox.PushUnread(Tx, Player.Id);
    }

    /// <summary>Marks a mail with a star.</summary>
    public void doCollect()
    {
        var mail = RequestedMail;
        if (mail.Int("is_collected") == 1)
            throw new RefusalException("msg_had_collet");
        // Removes the stars of the oldest mails beyond the limit, because players can't remove stars themselves.
        foreach (var oldest in Mailbox.GetMails(Tx, Player.Id, Mailbox.StarredTab).Skip(MaxStarred - 1))
            Sql.Run("UPDATE letters SET is_collected = 0 WHERE id = @0", oldest.Long("mailId"));
        Sql.Run("UPDATE letters SET is_collected = 1 WHERE id = @0", mail.Long("mailId"));
    }

    public void writeMail()
    {
        var title = Form.Text("title").Trim().ReplaceLineEndings(" ");
        var text = Form.Text("content").Trim();
        var author = LordSummary.Of(Player);
        if (title.Length > MaxTitleLength || text.Length is 0 or > MaxTextLength)
            throw RefusalException.Impossible();
        var mail = author.Card();
        (mail["title"], mail["text"]) = (title, text);
        switch (Form.Int("tp"))
        {
            case ToLord when Tx.Lords.Find(Player.IdOf(Form.Id("fidk"))) is { } recipient && recipient.Id != Player.Id:
                var line = $"{title}\n{text}".Trim();
                if (!recipient.IsNpc && !recipient.HasBlocked(Player))
                    Mailbox.AddMessage(Tx, recipient.Id, author, author, line);
                Reply.Merge(Mailbox.Find(Tx, Player.Id, Mailbox.AddMessage(Tx, Player.Id, recipient, author, line))!);
                break;
            case ToAlliance:
                var alliance = Player.Alliance ?? throw new RefusalException("guild_NeedAlliance");
                if (Player.AllianceRank < AllianceRank.R3)
                    throw new RefusalException("send_only_R2");
                foreach (var member in alliance.Members)
                    if (!member.HasBlocked(Player))
                        Mailbox.Send(Tx, member.Id, MailKind.Alliance, mail, Player.Id);
                break;
            case ToSupport:
                Mailbox.Send(Tx, SupportMailbox, MailKind.Personal, mail, Player.Id);
                break;
            default:
                throw RefusalException.Impossible();
        }
    }
}
