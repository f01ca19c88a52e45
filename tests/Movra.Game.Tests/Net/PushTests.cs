/*
 * Hands messages straight to ZubMsgDispatch, as if the socket had received them, and checks what
 * they change in the player's data. The tests cover single values, the count of unread chat
 * messages, and messages whose fields are all null or zero. The starting data holds three SPD1, so
 * that a push can use them up.
 */
using Google.Protobuf.Reflection;
using Movra.Protocol;

namespace Movra.Game.Tests.Net;

/// <summary>Tests that messages pushed by the server update the player's data.</summary>
public class PushTests : ServerTest
{
    public PushTests()
        : base("""{"bagView":{"item_list":{"SPD1":3}}}""")
    {
    }

    /// <summary>
    /// In resItem, num is the new total and diff the change: three SPD1 with a diff of -3 leave 0,
    /// and the entry then reads as empty. The amount of 5000000000 doesn't fit into 32 bits. Where
    /// msg is a string, it holds JSON that has to be parsed a second time.
    /// </summary>
    [Theory]
    [InlineData(1083, """{"resItem":[{"itemId":"W","num":5000000000,"diff":20}]}""", "user_info.score.W", "5000000000")]
    [InlineData(1083, """{"resItem":[{"itemId":"SPD1","num":0,"diff":-3}]}""", "bagView.item_list.SPD1", "")]
    [InlineData(1083, """{"resItem":[{"itemId":"E1","num":1,"heroEq":{"unid":"u7","exp":40}}]}""",
        "bagView.hero_equip_new.u7.exp", "40")]
    [InlineData(1116, """{"msg":"{\"info\":{\"money\":{\"D\":777}}}"}""", "user_info.score.D", "777")]
    [InlineData(1108, """{"num":2}""", "jail_num", "2")]
    [InlineData(1133, """{"uidk":"1_1","time":900,"totalTime":600}""", "crazy_total_time", "600")]
    [InlineData(1146, """{"id":"T1","lv":3,"eTime":0}""", "group_tech_update.lv", "3")]
    [InlineData(1118, """{"msg":"{\"info\":{\"type\":2,\"idu\":\"1\",\"end_time\":2100000000}}"}""",
        "maincity.building_list.1.end_time",
        "2100000000")]
    public void A_push_changes_the_players_data(short messageNumber, string body, string path, string expected)
    {
        var player = EnterGame();
        // No frame runs before the assertion, so the handler must change the data within this
        // call.
        player.Need<ZubMsgDispatch>().Dispatch(messageNumber, JsonTree.Parse(body)!);
        Assert.Equal(expected, player.GetPropController().GetString(path));
    }

    [Fact]
    public void New_chat_messages_of_other_players_count_as_unread_once_each()
    {
        var player = EnterGame();
        // The login time is in seconds, the messages' times are in milliseconds. "old" (99 s)
        // precedes the login at 100 s, "own" comes from the player, "new" arrives twice but counts
        // once, and "astray" isn't counted in channel 5.
        player.GetMainActorController().login_time = 100;
        player.Need<ZubMsgDispatch>().Dispatch(ZubMsgNo.ACK_CHAT, JsonTree.Parse("""
            {"chatData":[
              {"msgId":"old","channel":1,"uid":"2_1","time":"99000"}, {"msgId":"own","channel":1,"uid":"1_1","time":"101000"},
              {"msgId":"new","channel":1,"uid":"2_1","time":"102000"}, {"msgId":"new","channel":1,"uid":"2_1","time":"102000"},
              {"msgId":"astray","channel":5,"uid":"2_1","time":"103000"}]}
            """)!);
        var chat = player.Need<ChatController>();
        Assert.Equal((1, 0), (chat.GetChannelRedNum(1), chat.GetChannelRedNum(5)));
    }

    [Fact]
    public void Pushes_with_empty_fields_cause_no_exceptions()
    {
        var (dispatch, exceptions, message) = (EnterGame().Need<ZubMsgDispatch>(), new List<string>(), "");
        // The handler reads the variable message, which the loop sets before each dispatch, so a
        // logged exception is listed with the body that caused it.
        Log.Written += RecordException;
        // Skips message 1032, which has to be sent as protobuf, and key-value notices, which log an error on purpose if
        // they have no key.
        foreach (var (messageNumber, body) in SocketMessages.Bodies.Where(static pair =>
            pair.Key is not (1032 or ZubMsgNo.ACK_NOTICE_KV)))
            foreach (var value in (string[])["null", "0"])
                if (body.Name.StartsWith("ACK_", StringComparison.Ordinal))
                    dispatch.Dispatch((short)messageNumber, JsonTree.Parse(message = FillFields(body, value))!);
        // Unsubscribes before the assertion, so that a failure there doesn't leave the handler
        // attached for later tests.
        Log.Written -= RecordException;
        Expect.None(exceptions);

        void RecordException(LogSeverity severity, string text)
        {
            if (severity == LogSeverity.Exception)
                exceptions.Add($"{message}: {text}");
        }

        // Builds JSON with the value in each plain field and calls itself for nested messages; a
        // repeated message becomes an array with one element, as in {"a":0,"b":[{"c":0}]}. The
        // recursion ends only if no message type contains itself.
        static string FillFields(MessageDescriptor body, string value) =>
            "{" + string.Join(',', body.Fields.InDeclarationOrder().Select(field =>
                $"\"{field.Name}\":" + (field.FieldType != FieldType.Message ? value
                    : field.IsRepeated
                    ? $"[{FillFields(field.MessageType, value)}]" : FillFields(field.MessageType, value))))
                        + "}";
    }
}
