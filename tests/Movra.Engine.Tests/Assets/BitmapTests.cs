using System.Buffers.Binary;
using Movra.Engine.Assets;

namespace Movra.Engine.Tests.Assets;

public sealed class BitmapTests
{
    private static readonly Color s_red = new(1, 0, 0);

    [Fact]
    public void Encoded_pictures_keep_the_order_of_their_rows()
    {
        var picture = new Bitmap(16, 8);
        for (var y = 0; y < 8; y++)
            for (var x = 0; x < 16; x++)
                picture[x, y] = y < 4 ? s_red : new Color(0, 0, 1, 0.5f);

        var png = Bitmap.Decode(picture.ToPng());
        Assert.Equal((16, 8), (png.Width, png.Height));
        Assert.Equal(picture.Rgba, png.Rgba);
        var jpeg = Bitmap.Decode(picture.ToJpeg());
        Assert.True(jpeg[8, 0].R > 0.9f && jpeg[8, 7].B > 0.9f);
    }

    [Theory]
    [InlineData(new byte[] { 0x12, 1, 3, 0, 1, 0, 0, 0, 6, 0, 0, 0 }, 20, 12)]
    [InlineData(new byte[] { 1, 0x12, 0, 3, 0, 0, 0, 1, 0, 8, 0, 0 }, 4, 4)]
    [InlineData(new byte[] { 1, 0x12, 0, 3, 0, 0, 0, 1, 0, 3, 0, 0 }, 12, 4)]
    [InlineData(new byte[] { 1, 0, 0, 3, 0, 0, 0, 1, 0, 3, 0, 0 }, 4, 20)]
    public void Photos_stand_upright_however_the_camera_was_held(byte[] exifEntry, int x, int y)
    {
        var picture = new Bitmap(16, 24);
        for (var i = 0; i < 64; i++)
            picture[i % 8, 16 + i / 8] = s_red;
        var jpeg = picture.ToJpeg();
        byte[] exif = [.. "Exif\0\0"u8, .. exifEntry];
        var photo = Bitmap.DecodePhoto([.. jpeg[..2], 0xff, 0xe1, 0, (byte)(exif.Length + 2), .. exif, .. jpeg[2..]]);
        Assert.True(photo[x, y].R > 0.9f);
    }

    [Fact]
    public void Crop_and_sample_positions_start_at_the_lower_left()
    {
        var picture = new Bitmap(2, 2) { [0, 0] = s_red, [1, 0] = Color.White, [0, 1] = Color.Black,
            [1, 1] = Color.Black };
        Assert.Equal(s_red, picture.Sample(0.25f, 0.25f));
        Assert.Equal(new Color(1, 0.5f, 0.5f), picture.Sample(0.5f, 0));
        Assert.Equal(Color.Black, picture.Sample(0.5f, 1));

        var cropped = picture.Crop(1, -1, 3, 2);
        Assert.Equal((Color.Clear, Color.White, Color.Clear), (cropped[0, 0], cropped[0, 1], cropped[1, 1]));
    }

    public static TheoryData<string, byte[]> BrokenFiles()
    {
        var png = new Bitmap(64, 64) { [3, 3] = s_red }.ToPng();
        var jpeg = new Bitmap(64, 64).ToJpeg();
        var huge = (byte[])png.Clone();
        BinaryPrimitives.WriteInt32BigEndian(huge.AsSpan(16), 60_000);
        return new TheoryData<string, byte[]>
        {
            { "empty", [] },
            { "text", "no picture at all, but long enough"u8.ToArray() },
            { "cut PNG", png[..60] },
            { "cut JPEG header", jpeg[..12] },
            { "huge PNG", huge },
        };
    }

    [Theory]
    [MemberData(nameof(BrokenFiles))]
    public void Broken_files_are_refused(string description, byte[] file) =>
        Assert.True(Record.Exception(() => Bitmap.Decode(file)) is InvalidDataException, description);
}
