using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed class MailAction : GameAction
{
    private const int MaxTitleLength = 60, MaxTextLength = 1000, MaxStarred = 100;
    private const int ToLord = 1, ToAlliance = 3, ToSupport = 6;

    /// <summary>The id that takes the place of a player's id for letters to the support.</summary>
    private const long SupportMailbox = 0;

    private JsonObject Letter =>
        Mailbox.Find(Tx, Player.Id, Form.Int("mail")) ?? throw new RefusalException("mail_gone");

    /// <summary>
    /// Returns the letters of a tab. Leaves out reports and all but the last message of a thread, because only an open
    /// letter shows these.
    /// </summary>
    public void getMailInfo()
    {
        var letters = Mailbox.GetLetters(Tx, Player.Id, Form.Int("type"));
        foreach (var letter in letters)
        {
            letter.Remove("report");
            if (letter["thread"] is JsonArray lines)
                lines.RemoveRange(0, lines.Count - 1);
        }
        Reply["mail_list"] = new JsonArray([.. letters]);
    }

    public void readMail()
    {
        Reply.Merge(Letter);
        Sql.Run("UPDATE letters SET is_read = 1 WHERE id = @0", Reply.Long("mailId"));
        Mailbox.PushUnread(Tx, Player.Id);
    }

    public void doCollect()
    {
        var letter = Letter;
        if (letter.Int("is_collected") == 1)
            throw new RefusalException("msg_had_collet");
        // Removes the stars of the oldest letters beyond the limit, because players can't remove stars themselves.
        foreach (var oldest in Mailbox.GetLetters(Tx, Player.Id, Mailbox.StarredTab).Skip(MaxStarred - 1))
            Sql.Run("UPDATE letters SET is_collected = 0 WHERE id = @0", oldest.Long("mailId"));
        Sql.Run("UPDATE letters SET is_collected = 1 WHERE id = @0", letter.Long("mailId"));
    }

    public void writeMail()
    {
        var title = Form.Text("title").Trim().ReplaceLineEndings(" ");
        var text = Form.Text("content").Trim();
        var author = LordSummary.Of(Player);
        if (title.Length > MaxTitleLength || text.Length is 0 or > MaxTextLength)
            throw RefusalException.Impossible();
        var letter = author.Card();
        (letter["title"], letter["text"]) = (title, text);
        switch (Form.Int("tp"))
        {
            case ToLord when Tx.Lords.Find(Player.IdOf(Form.Id("fidk"))) is { } other && other.Id != Player.Id:
                var line = $"{title}\n{text}".Trim();
                if (!other.IsNpc && !other.HasBlocked(Player))
                    Mailbox.AddLine(Tx, other.Id, author, author, line);
                Reply.Merge(Mailbox.Find(Tx, Player.Id, Mailbox.AddLine(Tx, Player.Id, other, author, line))!);
                break;
            case ToAlliance:
                var alliance = Player.Alliance ?? throw new RefusalException("guild_NeedAlliance");
                if (Player.Rank < Rank.R3)
                    throw new RefusalException("send_only_R2");
                foreach (var member in alliance.Members)
                    if (!member.HasBlocked(Player))
                        Mailbox.Send(Tx, member.Id, MailKind.Alliance, letter, Player.Id);
                break;
            case ToSupport:
                Mailbox.Send(Tx, SupportMailbox, MailKind.Personal, letter, Player.Id);
                break;
            default:
                throw RefusalException.Impossible();
        }
    }
}
