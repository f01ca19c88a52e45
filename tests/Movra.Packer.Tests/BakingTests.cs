/*
 * Checks that model pictures depend on the models they are built from, through packings of a
 * temporary content folder that each test fills for itself. The first test packs one folder again
 * and again, with a changed model and then with damaged baked files, and compares the bytes of the
 * packed pictures. The second reads only the line numbers of the reported faults. Every packing in
 * the first test must be free of errors before its pictures are compared.
 */
namespace Movra.Packer.Tests;

public sealed class BakingTests : IDisposable
{
    private readonly ContentFolder _content = new();

    public void Dispose() => _content.Dispose();

    [Fact]
    public void OnlyChangedModelsAreBakedAgainAndADamagedCacheIsRepaired()
    {
        // The pattern makes the pictures toy1 and toy2. Each shows models/toy-1 or models/toy-2,
        // which puts a ball of its own colour into the slot of the shared stand.
        _content.Write("models/stand.xml", """<template><object><Toon/><slot name="top"/></object></template>""")
            .Write("models/toy-1.xml", Toy("FF0000")).Write("models/toy-2.xml", Toy("00FF00"))
            .Write("art/toys.xml", """
                <pictures><each of="1; 2"><model name="toy{0}" size="32"><part of="models/toy-{0}"/></model></each></pictures>
                """);
        var (first, second) = Pack();
        Assert.NotEqual(first, second);

        _content.Write("models/toy-2.xml", Toy("0000FF"));
        var changed = Pack();
        Assert.Equal(first, changed.First);
        Assert.NotEqual(second, changed.Second);
        // Three baked files have no extension: red toy1, green toy2 and blue toy2. The green one
        // stays when the colour changes.
        Assert.Equal(3, Directory.GetFiles(_content.BakedFolder).Count(file => !Path.HasExtension(file)));

        // Cuts each baked file to 20 bytes. Toy 2 then turns green again, so its old, now damaged
        // file would be picked up if damage went unnoticed.
        foreach (var file in Directory.GetFiles(_content.BakedFolder))
            File.WriteAllBytes(file, File.ReadAllBytes(file)[..20]);
        _content.Write("models/toy-2.xml", Toy("00FF00"));
        Assert.Equal((first, second), Pack());
    }

    [Fact]
    public void AModelThatDoesNotFitItsPictureIsReportedUnlessThatIsIntended()
    {
        _content.Write("models/block.xml", """<box size="4 1 1"/>""").Write("art/blocks.xml", """
            <atlas>
              <model name="whole" size="64" unit="12" view="0 0"><part of="models/block"/></model>
              <model name="wide" size="64" unit="20" view="0 0"><part of="models/block"/></model>
              <model name="high" size="64 16" unit="12" foot="0 4" view="0 0"><part of="models/block"/></model>
              <model name="meant" size="64" unit="20" view="0 0" cut="x"><part of="models/block"/></model>
              <model name="framed" size="64 16" canvas="64 16" unit="12" foot="0 4" view="0 0" cut="x"><part of="models/block"/></model>
            </atlas>
            """);
        Assert.Equal([3, 4, 6], _content.Pack().Errors.Select(fault => fault.Line));
    }

    private static string Toy(string color) =>
        $"""<part of="models/stand"><into slot="top"><ball color="{color}"/></into></part>""";

    private (string First, string Second) Pack()
    {
        Assert.Empty(_content.Pack().Errors);
        return (Picture("toy1"), Picture("toy2"));

        string Picture(string name) =>
            Convert.ToHexString(File.ReadAllBytes(_content.PackedPath($"builtin/{name}.png")));
    }
}
