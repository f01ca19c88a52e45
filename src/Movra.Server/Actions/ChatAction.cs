using System.Text.Json;
using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed class ChatAction : GameAction
{
    private const int MaxTipoffLength = 4000;

    /// <summary>Clients drop the lines that they have, and begin with those that are kept.</summary>
    public void setChatLang()
    {
        Player.Data["chat_l"] = Form.Id("lang");
        Reply["chatData"] = new JsonArray([.. Chat.HeardBy(Player)]);
    }

    public void delChatLang() => Player.Data["chat_l"] = "";

    /// <summary>Keeps a complaint for whoever looks after the server.</summary>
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

    /// <summary>Another lord's battle report, if he has shared it where the player listens.</summary>
    public void getBattleContent()
    {
        var (owner, id) = (Form.Id("fuidk"), Form.Int("battle_id"));
        var letter = Mailbox.Find(Tx, Player.IdOf(owner), id);
        if (letter.Int("tp") != (int)MailKind.Battle
            || !Chat.HeardBy(Player).Any(line => line.Text("uid") == owner && SharedIn(line) == id))
            throw new RefusalException("mail_gone");
        Reply.Merge(letter!);
        // Its owner may be led to his enemy; others are led to the place that it names.
        if (letter!["words"] as JsonArray is [_, var x, var y, ..] && Reply["pos"] is JsonObject pos)
            (pos["x"], pos["y"]) = ($"{x}", $"{y}");
    }

    private static long SharedIn(JsonObject line)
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
