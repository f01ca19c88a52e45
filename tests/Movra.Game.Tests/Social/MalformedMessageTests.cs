/*
 * Has a second player post broken chat cards, an oversized portrait and broken mails from inside
 * server transactions, then opens the results on the client's chat and mail screens. The payloads
 * go straight to the server's own posting calls, so they reach the client as written. Both tests
 * pass only if the client keeps working through the bad entries and logs no error with a stack
 * trace.
 */
using System.Net.Http.Json;
using System.Text.Json.Nodes;
using Movra.Engine.Assets;
using Movra.Engine.Widgets;
using Movra.Game.Tests.Items;
using Movra.Server;

namespace Movra.Game.Tests.Social;

/// <summary>
/// Tests that a malformed chat card, portrait or mail from another player doesn't affect other messages, even if the
/// server passes it on unchecked.
/// </summary>
public sealed class MalformedMessageTests() : PlayerTest("{}", "mid")
{
    /// <summary>
    /// Covers text that doesn't parse, JSON that isn't an object, and objects whose fields have the
    /// wrong type, an unknown word or a number too large for an integer (1e300).
    /// </summary>
    private static readonly string[] s_cards =
    [
        "{", "[]", "7", """{"chatType":"propose","Gender":"x","Level":{"a":1},"Qual":[],"o_s":"x"}""",
        """{"chatType":{"a":1}}""", """{"chatType":"emailShare","battle_id":[null],"titleKey":7}""",
        """{"chatType":"wedding","OffspringId":{"a":1}}""",
        """{"chatType":"propose","OffspringType":"nobody","Gender":1e300}""",
    ];

    /// <summary>
    /// Each entry must parse to a JSON object, because the test calls AsObject on it before
    /// sending. Only the fields inside can be malformed.
    /// </summary>
    private static readonly string[] s_mails =
    [
        "{}", """{"key":{"a":1},"words":"x","reward":[1]}""",
        """{"thread":[null,7,{"text":{"a":1},"date":"x"}],"name":7}""",
        """{"text":"[url=x][FF0000]{9}","title":null,"reward":{"nobody_99":"x"},"p_head":"x","date":"x"}""",
        """{"key":"nobody","report":{"attack":7,"defend":[1]},"pos":"x","words":[null,{"a":1}]}""",
    ];

    /// <summary>
    /// A line break followed by "   at " marks a .NET stack trace, so plain error lines don't
    /// count. The query is lazy and reads the log anew on each use.
    /// </summary>
    private IEnumerable<string> LoggedExceptions =>
        Logged.Where(line => line.Kind >= LogSeverity.Error && line.Text.Contains("\n   at "))
            .Select(line => line.Text);

    [Fact]
    public async Task Malformed_cards_and_portraits_do_not_affect_other_chat_messages()
    {
        var senderId = await SignUpSender();
        InTransaction(tx =>
        {
            var lord = tx.FindPlayer(senderId)!;
            lord.Data.Set("lord.p_head", 1);
            tx.Sql.Run("UPDATE players SET avatar = @1 WHERE id = @0", senderId, new Bitmap(4096, 4096).ToPng());
            foreach (var card in s_cards)
                Chat.Post(lord, Chat.World, $"[FF0000][b]{{9}} {card}", card);
            // Posted last and with an empty card, so that once it arrives, the malformed messages
            // before it have been sent too.
            Chat.Post(lord, Chat.World, "still here", "");
        });
        var chat = Player.GetChatController();
        chat.chat_channel = ChatController.WorldChannel;
        WaitFor(() =>
            chat.GetMessages(ChatController.WorldChannel).Exists(line => line.GetString("content") == "still here"));
        UIMain.Show(false);
        UIChat.Show("");

        var rows = Screen("ChatUI").xWidget<XList>("lines");
        Assert.Equal("still here", rows.Last().Object.Need("theirs").GetWidget<Label>("said").Text);
        // With eight cards this needs at least nine rows: a malformed card must not make its
        // message vanish.
        Assert.True(rows.Count() > s_cards.Length);
        WaitFor(() => Logged.Exists(line => line.Text.StartsWith("the portrait of")));
        // All nine messages come from the same sender, yet his portrait may be reported only once.
        Assert.Single(Logged, line => line.Text.StartsWith("the portrait of"));
        Assert.False(LoggedExceptions.Any(), string.Join('\n', LoggedExceptions));
    }

    [Theory]
    [InlineData(MailKind.Personal)]
    [InlineData(MailKind.Alliance)]
    [InlineData(MailKind.System)]
    [InlineData(MailKind.Battle)]
    public async Task Malformed_mails_do_not_affect_others(object kind)
    {
        var senderId = await SignUpSender();
        var recipientId = Movra.Server.Player.IdOf(Store.GetString("uidk"));
        InTransaction(tx =>
        {
            foreach (var mail in s_mails)
                Mailbox.Send(tx, recipientId, (MailKind)kind, JsonNode.Parse(mail)!.AsObject(), senderId);
        });
        // Each mail is opened from a freshly shown list, and the UI is reset afterwards, so that
        // one mail's screen can't hide the next.
        for (var i = 0; i < s_mails.Length; i++)
        {
            UIEmail.Show((int)(MailKind)kind);
            var rows = Screen("EmailUI").xWidget<XList>("mails");
            WaitFor(() => rows.Count() >= s_mails.Length);
            Host.Run(0.2f);
            Click(rows[i].Object);
            WaitFor(() => !GlobalManager.requestMgr.isBusy);
            Host.Run(0.5f);
            UIMgr.instance.ResetAllUI();
            Host.Run(0.2f);
        }
        Assert.False(LoggedExceptions.Any(), string.Join('\n', LoggedExceptions));
    }

    /// <summary>
    /// Registers an account over HTTP, as a client would, and looks up the player's id by the
    /// access token in the reply.
    /// </summary>
    private async Task<long> SignUpSender()
    {
        using var client = new HttpClient { BaseAddress = Server.Address };
        var reply = await client.PostAsync(
            "index.php?method=IndexAction.index&uid=enemy&fid=enemy&pw=enemy&uid_type=GU&reg=1", null);
        var token = (await reply.Content.ReadFromJsonAsync<JsonObject>())!["info"]!["access_token"]!.ToString();
        return InTransaction(tx => tx.Services.Accounts.PlayerOfToken(tx.Sql, token));
    }
}
