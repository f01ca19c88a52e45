using System.Buffers.Binary;
using Movra.Engine.Assets;

namespace Movra.Engine.Tests.Assets;

public sealed class AssetBundleTests : AssetTest
{
    [Fact]
    public void Assets_are_found_by_bare_name_and_by_path_and_outlive_the_bundle()
    {
        var bundle = new AssetBundle(Archive.Zip(
            ("texture/hero/Ada.png", new Bitmap(5, 5).ToPng()),
            ("models/ada.xml", "<object><object name=\"head\"/></object>"u8.ToArray())));
        var (texture, template) = (bundle.Load<Texture>("ada"), bundle.Load<Template>("ada"));
        Assert.Same(texture, Store.Load<Texture>("texture/hero/Ada"));
        Assert.Null(bundle.Load<TextAsset>("ada"));

        bundle.Unload();
        Assert.NotNull(template!.Instantiate().Find("head"));
        Assert.Equal(5, texture!.Width);
        Assert.Null(Store.Load<Template>("texture/hero/Ada"));
        Assert.Null(Store.Read("models/ada.xml"));
    }

    [Theory]
    [InlineData("../../etc/a.txt")]
    [InlineData("/etc/a.txt")]
    [InlineData("C:\\a.txt")]
    [InlineData("x/..\\a.txt")]
    public void Paths_outside_the_archive_are_ignored(string name)
    {
        var files = new ZipSource(Archive.Zip((name, [1]), ("b/c.txt", [2])));
        Assert.Equal(["b/c.txt"], files.Paths);
        Assert.Null(files.Read(name));
    }

    [Fact]
    public void Damaged_archives_and_files_are_refused()
    {
        var zip = Archive.Zip(("a.txt", new byte[100_000]), ("b.txt", [7]));
        Assert.Throws<InvalidDataException>(() => new AssetBundle(zip[..^30]));
        Assert.Throws<InvalidDataException>(() => new AssetBundle([]));

        // Changes the uncompressed size of a.txt in the directory at the end of the archive.
        var directory = zip.AsSpan().IndexOf("PK\x01\x02"u8);
        var bomb = (byte[])zip.Clone();
        BinaryPrimitives.WriteUInt32LittleEndian(bomb.AsSpan(directory + 24), 3_000_000_000);
        var longer = (byte[])zip.Clone();
        BinaryPrimitives.WriteUInt32LittleEndian(longer.AsSpan(directory + 24), 200_000);
        foreach (var broken in new[] { bomb, longer })
        {
            var files = new ZipSource(broken);
            Assert.Null(files.Read("a.txt"));
            Assert.Equal([7], files.Read("b.txt"));
        }
        Assert.Equal(2, Logged.Count);
    }
}
