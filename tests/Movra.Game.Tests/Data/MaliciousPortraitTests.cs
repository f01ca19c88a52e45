using System.Buffers.Binary;
using System.IO.Compression;
using System.Text;
using Movra.Engine.Assets;
using Movra.Engine.Tests.Web;
using Movra.Engine.Widgets;
using Movra.Protocol;

namespace Movra.Game.Tests.Data;

/// <summary>Checks that small, malicious portrait files can't make the decoder allocate gigabytes.</summary>
public class MaliciousPortraitTests : GameTest
{
    private const int HugeSide = 16_000, MaxMemory = 100 << 20;

    [Theory]
    [InlineData("JPEG with a fill byte")]
    [InlineData("JPEG with two frames")]
    [InlineData("JPEG with a cut frame", 50)]
    [InlineData("PNG of two formats")]
    [InlineData("PNG with too much data")]
    [InlineData("PNG of many bits", 50)]
    public void Malicious_portraits_do_not_exceed_the_memory_limit(string kind, int count = 1)
    {
        using var server = new TestServer();
        var file = Encoding.Latin1.GetString(CreateFile(kind));
        Assert.True(file.Length < 1 << 20);
        server.Reply = _ => TestServer.Ok(file);
        ResourceManager.SetServerUrl(JsonTree.Create(
            "http_server_url", new List<string> { $"http://{server.Address}/" },
            "pic_server_url", $"http://{server.Address}/heads/{{0}}.png"));
        var player = new SceneObject("actor").AddComponent<ZubPropController>();
        Host.RunFrame(0.02f);

        GC.Collect();
        var (memoryBefore, maxMemoryIncrease) = (Environment.WorkingSet, 0L);
        var downloads = Enumerable.Range(1, count).Select(lordId => player.StartStepRoutine<object>(
            player.GetPlayerHead($"12_{lordId}", new SceneObject("head").AddComponent<Picture>()))).ToList();
        while (downloads.Exists(static download => !download.isOver))
        {
            Host.RunFrame(0.001f);
            Thread.Sleep(1);
            maxMemoryIncrease = Math.Max(maxMemoryIncrease, Environment.WorkingSet - memoryBefore);
        }

        Assert.Equal(count, server.Requests.Count);
        Assert.InRange(maxMemoryIncrease, 0, MaxMemory);
    }

    private static byte[] CreateFile(string kind)
    {
        var jpeg = new Bitmap(16, 16).ToJpeg();
        var frameOffset = jpeg.AsSpan().IndexOf((ReadOnlySpan<byte>)[0xff, 0xc0]);
        var smallFrameHeader = jpeg[frameOffset..(frameOffset + 19)];
        BinaryPrimitives.WriteUInt16BigEndian(jpeg.AsSpan(frameOffset + 5), HugeSide);
        BinaryPrimitives.WriteUInt16BigEndian(jpeg.AsSpan(frameOffset + 7), HugeSide);
        switch (kind)
        {
            case "JPEG with a fill byte":
                // Puts a fill byte before a segment. A parser that takes it for a marker reads a wrong length and jumps
                // to the small frame header hidden in the segment, so it finds a small picture instead of the huge one.
                var segmentData = new byte[0xf000];
                smallFrameHeader.CopyTo(segmentData, 0xe1f4 - 7);
                return [0xff, 0xd8, 0xff, 0xff, 0xe1, 0xf0, 0x02, .. segmentData, .. jpeg[2..]];
            case "JPEG with two frames":
                return [0xff, 0xd8, .. smallFrameHeader, .. jpeg[2..]];
            case "JPEG with a cut frame":
                // This frame header is too short to contain the picture's size. If the portrait check moved it to the
                // start of the file, a decoder would read the bytes after it as a huge size.
                return [0xff, 0xd8, 0xff, 0x20, 0, 0x20, .. new byte[30], .. smallFrameHeader[..3], 2,
                    .. smallFrameHeader[4..], .. jpeg[2..]];
            case "PNG of many bits":
                var header = CreateHeader(Portrait.MaxSide);
                // RGBA with 16 bits per channel, interlaced.
                (header[8], header[9], header[12]) = (16, 6, 1);
                return CreatePng(("IHDR", header),
                    ("IDAT", Compress(4_000_000, static stream => new ZLibStream(stream, CompressionLevel.Optimal))));
            case "PNG of two formats":
                // After a CgBI chunk, a decoder expects deflate data without a zlib header. This data is valid either
                // way: with a header, it is one small block; without a header, it contains the pixels of the huge
                // picture.
                var hugePicture = Compress(HugeSide * (HugeSide / 8 + 1),
                    static stream => new DeflateStream(stream, CompressionLevel.Optimal));
                var chunkData = new byte[0xffff];
                ((byte[])[0x78, 1, 0, 0xfe, 0xff, 1, 0, 0, 0, 0xff, 0xff, .. hugePicture]).CopyTo(chunkData, 0);
                return CreatePng(("CgBI", CreateHeader(100)), ("IHDR", CreateHeader(HugeSide)), ("IDAT", chunkData));
            default:
                return CreatePng(("IHDR", CreateHeader(100)),
                    ("IDAT", Compress(900_000_000, static stream => new ZLibStream(stream, CompressionLevel.Optimal))));
        }
    }

    /// <summary>Returns the content of the IHDR chunk for a square black-and-white picture.</summary>
    private static byte[] CreateHeader(int side)
    {
        var header = new byte[13];
        BinaryPrimitives.WriteInt32BigEndian(header, side);
        BinaryPrimitives.WriteInt32BigEndian(header.AsSpan(4), side);
        header[8] = 1;
        return header;
    }

    private static byte[] Compress(int length, Func<Stream, Stream> createCompressor)
    {
        var compressed = new MemoryStream();
        using (var compressor = createCompressor(compressed))
            for (var block = new byte[1_000_000]; length > 0; length -= block.Length)
                compressor.Write(block);
        return compressed.ToArray();
    }

    private static byte[] CreatePng(params (string Type, byte[] Data)[] chunks)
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
