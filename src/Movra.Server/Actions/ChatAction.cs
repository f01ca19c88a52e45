using System.Text.Json;
using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed class ChatAction : GameAction
{
    private const int MaxTipoffLength = 4000;

    /// <summary>
    /// Sets the chat language and returns all stored chat messages, because clients discard theirs when the language
    /// changes.
    /// </summary>
    public void setChatLang()
    {
        Player.Data["chat_l"] = Form.Id("lang");
        Reply["chatData"] = new JsonArray([.. Chat.GetStoredMessages(Player)]);
    }

    public void delChatLang() => Player.Data["chat_l"] = "";

    /// <summary>Stores a complaint for the server's operator.</summary>
    public void tipoff()
    {
        var (reasons, content) = (Form.Text("type"), Form.Text("content"));
        if (reasons == "" || reasons.Length + content.Length > MaxTipoffLength)
            throw RefusalException.Impossible();
        Sql.Run(
            "INSERT INTO tipoffs VALUES (@0, @1, @2)",
            Player.Id, Now,
            new JsonObject { ["type"] = reasons, ["cate"] = Form.Int("cate"), ["content"] = content });
    }

    /// <summary>Returns another lord's battle report if he has shared it in a chat that the player can read.</summary>
    public void getBattleContent()
    {
        var (owner, id) = (Form.Id("fuidk"), Form.Int("battle_id"));
        var mail = Mailbox.Find(Tx, Player.IdOf(owner), id);
        if (mail.Int("tp") != (int)MailKind.Battle
            || !Chat.GetStoredMessages(Player).Any(line => line.Text("uid") == owner && SharedReportId(line) == id))
            throw new RefusalException("mail_gone");
        Reply.Merge(mail!);
        // Returns the position of the battlefield, which is in "words". The owner's own mail may link to his enemy's
        // castle.
        if (mail!["words"] as JsonArray is [_, var x, var y, ..] && Reply["pos"] is JsonObject pos)
            (pos["x"], pos["y"]) = ($"{x}", $"{y}");
    }

    private static long SharedReportId(JsonObject line)
    {
        try
        {
            return JsonNode.Parse(line.Text("json"), null, JsonTrees.Strict).Long("battle_id");
        }
        catch (JsonException)
        {
            return 0;
        }
    }
}
