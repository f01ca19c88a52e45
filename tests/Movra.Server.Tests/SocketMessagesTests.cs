using Google.Protobuf;
using Google.Protobuf.Reflection;
using Movra.Protocol;
using Shell.Pb3;
using ZubPb3;

namespace Movra.Server.Tests;

public class SocketMessagesTests
{
    [Fact]
    public void Every_message_survives_both_wire_formats()
    {
        foreach (var (number, body) in SocketMessages.Bodies)
        {
            var message = CreateFilled(body, depth: 0);
            Assert.Equal(message, body.Parser.ParseFrom(message.ToByteArray()));
            Assert.Equal(message, body.Parser.ParseJson(SocketMessages.ToWireJson(message)));
            Assert.Equal(body.Name, SocketMessages.NameOf(number));
        }
    }

    [Fact]
    public void Numbers_without_a_body_travel_as_JSON_only()
    {
        var numbers = Proto.Descriptor.EnumTypes[0].Values.Select(v => v.Number).ToList();
        Assert.Equal(150, numbers.Distinct().Count());
        Assert.Equal([0, 1010, 1011, 1013, 1015, 1084, 1092, 1095],
            numbers.Where(n => SocketMessages.GetBodyType(n) == null).Order());
        Assert.Equal(["", "", ""], new[] { 1, 1004, -1 }.Select(SocketMessages.NameOf));
        Assert.Equal(173, ZubReflection.Descriptor.MessageTypes.Count);
    }

    public static TheoryData<IMessage, string> Encodings => new()
    {
        { new Proto { No = Proto.Types.No.AckErr }, "08EB07" },
        { new REQ_MAP_GRID_LIST_NEW { K = 5 }, "0805" },
        { new KV { K = "3", V = "2" }, "0A0133120132" },
        { new MapCellData { GCountryCode = "a" }, "DA010161" },
        { new ACK_CHAT.Types.ChatData { Grade = "a" }, "82010161" },
        { new MultiPersonAck { Name = "a", WeaponId = 1 }, "3801420161" },
        { new WarehouseView { Score = new WarehouseResInfo() }, "3200" },
        { new ACK_GROUP_BUILD_BURN_QUICK_INFO { BurnSpeed = 1 }, "3001" },
        {
            new ACK_KINGDOM_ACTIVITY_DATA
            {
                List = { new ACK_KINGDOM_ACTIVITY_DATA.Types.Data { ActivityId = 9, Index = 2, Hasnum = 300,
                    Can = 1 } },
            },
            "0A090809100218AC022801"
        },
    };

    [Theory, MemberData(nameof(Encodings))]
    public void Messages_are_encoded_as_peers_expect(IMessage message, string hex) =>
        Assert.Equal(hex, Convert.ToHexString(message.ToByteArray()));

    [Fact]
    public void JSON_bodies_use_the_field_names_of_the_schema()
    {
        Assert.Equal("""{ "update_buff": "[]", "time_buff": "[]" }""",
            SocketMessages.ToWireJson(new ACK_EFFECT { UpdateBuff = "[]", TimeBuff = "[]" }));
        Assert.Equal(
            """{ "KindomTitleId": 3 }""", SocketMessages.ToWireJson(new ACK_KINGDOM_TITLE_ID { KindomTitleId = 3 }));
    }

    [Fact]
    public void A_frame_is_read_only_when_it_is_whole()
    {
        var bytes = SocketFrame.Encode(1, "{}");
        Assert.Equal("0000001101000000010001000000027B7D", Convert.ToHexString(bytes));
        Assert.True(SocketFrame.TryRead(bytes, out var frame));
        Assert.Equal((SocketFrame.Json, (short)1, "{}"), (frame.Format, frame.Number, frame.Text));
        Assert.False(SocketFrame.TryRead(bytes.AsMemory(0, 16), out _));
        bytes[11] = 0xFF;
        Assert.False(SocketFrame.TryRead(bytes, out _));
    }

    [Fact]
    public void A_stream_reads_what_it_wrote_in_network_order()
    {
        var writer = new NetStream();
        writer.WriteInt64(-2);
        writer.WriteString8("é");
        writer.WriteString32("ab");
        Assert.Equal("FFFFFFFFFFFFFFFE02C3A9000000026162", Convert.ToHexString(writer.GetBuffer()));
        var reader = new NetStream(writer.GetBuffer());
        Assert.Equal((-2, "é", "ab"), (reader.ReadInt64(), reader.ReadString8(), reader.ReadString32()));
    }

    // Creates a message with a different value in each field, so that the test notices swapped fields.
    private static IMessage CreateFilled(MessageDescriptor type, int depth)
    {
        var message = type.Parser.ParseFrom(ByteString.Empty);
        foreach (var field in type.Fields.InDeclarationOrder())
        {
            object value = field.FieldType switch
            {
                FieldType.Int32 => -field.FieldNumber,
                FieldType.Int64 => 5_000_000_000L + field.FieldNumber,
                FieldType.Message => CreateFilled(field.MessageType, depth + 1),
                FieldType.Enum => 0,
                _ => $"{depth}é{field.Name}",
            };
            if (field.IsRepeated)
                ((System.Collections.IList)field.Accessor.GetValue(message)).Add(value);
            else
                field.Accessor.SetValue(message, value);
        }
        return message;
    }
}
