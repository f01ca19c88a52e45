using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed class MailAction : GameAction
{
    private const int LongestTitle = 60, LongestText = 1000, MostCollected = 100;
    private const int ToLord = 1, ToAlliance = 3, ToSupport = 6;

    /// <summary>Whose mailbox holds what players have written to the support.</summary>
    private const long Support = 0;

    private JsonObject Letter => Letters.Find(Turn, Player.Id, Form.Number("mail")) ?? throw new Refusal("mail_gone");

    /// <summary>A tab's letters, without what only an opened one shows.</summary>
    public void getMailInfo()
    {
        var letters = Letters.InTab(Turn, Player.Id, Form.Number("type"));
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
        Rows.Run("UPDATE letters SET is_read = 1 WHERE id = @0", Reply.Number("mailId"));
        Letters.PushUnread(Turn, Player.Id);
    }

    public void doCollect()
    {
        var letter = Letter;
        if (letter.Int("is_collected") == 1)
            throw new Refusal("msg_had_collet");
        // Nobody deletes letters, so the oldest star gives way.
        foreach (var oldest in Letters.InTab(Turn, Player.Id, Letters.Collected).Skip(MostCollected - 1))
            Rows.Run("UPDATE letters SET is_collected = 0 WHERE id = @0", oldest.Number("mailId"));
        Rows.Run("UPDATE letters SET is_collected = 1 WHERE id = @0", letter.Number("mailId"));
    }

    public void writeMail()
    {
        var title = Form.Text("title").Trim().ReplaceLineEndings(" ");
        var text = Form.Text("content").Trim();
        var author = LordSummary.Of(Player);
        if (title.Length > LongestTitle || text.Length is 0 or > LongestText)
            throw Refusal.Impossible();
        var letter = author.Card();
        (letter["title"], letter["text"]) = (title, text);
        switch (Form.Number("tp"))
        {
            case ToLord when Turn.Lords.Find(Player.IdOf(Form.Id("fidk"))) is { } other && other.Id != Player.Id:
                var line = $"{title}\n{text}".Trim();
                if (!other.IsSeeded && !other.HasBlocked(Player))
                    Letters.AddLine(Turn, other.Id, author, author, line);
                Reply.Merge(Letters.Find(Turn, Player.Id, Letters.AddLine(Turn, Player.Id, other, author, line))!);
                break;
            case ToAlliance:
                var alliance = Player.Alliance ?? throw new Refusal("guild_NeedAlliance");
                if (Player.Rank < Rank.R3)
                    throw new Refusal("send_only_R2");
                foreach (var member in alliance.Members)
                    if (!member.HasBlocked(Player))
                        Letters.Send(Turn, member.Id, LetterKind.Alliance, letter, Player.Id);
                break;
            case ToSupport:
                Letters.Send(Turn, Support, LetterKind.Personal, letter, Player.Id);
                break;
            default:
                throw Refusal.Impossible();
        }
    }
}
