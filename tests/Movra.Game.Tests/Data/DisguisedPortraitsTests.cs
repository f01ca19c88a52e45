using System.Buffers.Binary;
using System.IO.Compression;
using System.Text;
using Movra.Engine.Assets;
using Movra.Engine.Tests.Web;
using Movra.Engine.Widgets;
using Movra.Protocol;

namespace Movra.Game.Tests.Data;

/// <summary>Small files that look like a portrait, but in which a decoder can find a picture of gigabytes.</summary>
public class DisguisedPortraitsTests : GameTest
{
    private const int Side = 16_000, MostMemory = 100 << 20;

    [Theory]
    [InlineData("JPEG with a fill byte")]
    [InlineData("JPEG with two frames")]
    [InlineData("JPEG with a cut frame", 50)]
    [InlineData("PNG of two formats")]
    [InlineData("PNG with too much data")]
    [InlineData("PNG of many bits", 50)]
    public void Portraits_of_other_players_never_take_more_memory_than_their_measure(string kind, int count = 1)
    {
        using var server = new TestServer();
        var file = Encoding.Latin1.GetString(Make(kind));
        Assert.True(file.Length < 1 << 20);
        server.Answer = _ => TestServer.Ok(file);
        ResourceManager.SetServerUrl(JsonTree.Create(
            "http_server_url", new List<string> { $"http://{server.Address}/" },
            "pic_server_url", $"http://{server.Address}/heads/{{0}}.png"));
        var player = new SceneObject("actor").AddComponent<ZubPropController>();
        Host.RunFrame(0.02f);

        GC.Collect();
        var (before, max) = (Environment.WorkingSet, 0L);
        var loading = Enumerable.Range(1, count).Select(lord => player.StartStepRoutine<object>(
            player.GetPlayerHead($"12_{lord}", new SceneObject("head").AddComponent<Picture>()))).ToList();
        while (loading.Exists(static head => !head.isOver))
        {
            Host.RunFrame(0.001f);
            Thread.Sleep(1);
            max = Math.Max(max, Environment.WorkingSet - before);
        }

        Assert.Equal(count, server.Requests.Count);
        Assert.InRange(max, 0, MostMemory);
    }

    private static byte[] Make(string kind)
    {
        var jpeg = new Pixels(16, 16).ToJpeg();
        var frame = jpeg.AsSpan().IndexOf((ReadOnlySpan<byte>)[0xff, 0xc0]);
        var small = jpeg[frame..(frame + 19)];
        BinaryPrimitives.WriteUInt16BigEndian(jpeg.AsSpan(frame + 5), Side);
        BinaryPrimitives.WriteUInt16BigEndian(jpeg.AsSpan(frame + 7), Side);
        switch (kind)
        {
            case "JPEG with a fill byte":
                // Taken for a marker, it leads into the data of the next segment.
                var hidden = new byte[0xf000];
                small.CopyTo(hidden, 0xe1f4 - 7);
                return [0xff, 0xd8, 0xff, 0xff, 0xe1, 0xf0, 0x02, .. hidden, .. jpeg[2..]];
            case "JPEG with two frames":
                return [0xff, 0xd8, .. small, .. jpeg[2..]];
            case "JPEG with a cut frame":
                // With the frame moved to the beginning, this segment's length would be the size.
                return [0xff, 0xd8, 0xff, 0x20, 0, 0x20, .. new byte[30], .. small[..3], 2, .. small[4..], .. jpeg[2..]];
            case "PNG of many bits":
                var header = Header(Portrait.MaxSide);
                // Four colours of 16 bits, interlaced.
                (header[8], header[9], header[12]) = (16, 6, 1);
                return Png(("IHDR", header),
                    ("IDAT", Pack(4_000_000, static stream => new ZLibStream(stream, CompressionLevel.Optimal))));
            case "PNG of two formats":
                // After the first chunk a decoder reads the data without their wrapping. Both ways they begin with a
                // stored block.
                var bits = Pack(Side * (Side / 8 + 1),
                    static stream => new DeflateStream(stream, CompressionLevel.Optimal));
                var data = new byte[0xffff];
                ((byte[])[0x78, 1, 0, 0xfe, 0xff, 1, 0, 0, 0, 0xff, 0xff, .. bits]).CopyTo(data, 0);
                return Png(("CgBI", Header(100)), ("IHDR", Header(Side)), ("IDAT", data));
            default:
                return Png(("IHDR", Header(100)),
                    ("IDAT", Pack(900_000_000, static stream => new ZLibStream(stream, CompressionLevel.Optimal))));
        }
    }

    /// <summary>Of a picture in black and white.</summary>
    private static byte[] Header(int side)
    {
        var header = new byte[13];
        BinaryPrimitives.WriteInt32BigEndian(header, side);
        BinaryPrimitives.WriteInt32BigEndian(header.AsSpan(4), side);
        header[8] = 1;
        return header;
    }

    private static byte[] Pack(int length, Func<Stream, Stream> pack)
    {
        var packed = new MemoryStream();
        using (var packer = pack(packed))
            for (var block = new byte[1_000_000]; length > 0; length -= block.Length)
                packer.Write(block);
        return packed.ToArray();
    }

    private static byte[] Png(params (string Type, byte[] Data)[] chunks)
    {
        var file = new MemoryStream();
        file.Write([0x89, .. "PNG\r\n\x1a\n"u8]);
        foreach (var (type, data) in chunks.Append(("IEND", [])))
        {
            var length = new byte[4];
            BinaryPrimitives.WriteInt32BigEndian(length, data.Length);
            file.Write([.. length, .. Encoding.ASCII.GetBytes(type), .. data, 0, 0, 0, 0]);
        }
        return file.ToArray();
    }
}
