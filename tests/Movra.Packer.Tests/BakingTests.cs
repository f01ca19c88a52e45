namespace Movra.Packer.Tests;

public sealed class BakingTests : IDisposable
{
    private readonly ContentFolder _content = new();

    public void Dispose() => _content.Dispose();

    [Fact]
    public void OnlyDrawingsWhoseModelsChangedAreBakedAgainAndADamagedCacheMendsItself()
    {
        _content.With("models/stand.xml", """<template><object><Toon/><slot name="top"/></object></template>""")
            .With("models/toy-1.xml", Toy("FF0000")).With("models/toy-2.xml", Toy("00FF00"))
            .With("art/toys.xml", """
                <pictures><each of="1; 2"><model name="toy{0}" size="32"><part of="models/toy-{0}"/></model></each></pictures>
                """);
        var (first, second) = Pack();
        Assert.NotEqual(first, second);

        _content.With("models/toy-2.xml", Toy("0000FF"));
        var changed = Pack();
        Assert.Equal(first, changed.First);
        Assert.NotEqual(second, changed.Second);
        Assert.Equal(3, Directory.GetFiles(_content.Baked).Count(file => !Path.HasExtension(file)));

        foreach (var file in Directory.GetFiles(_content.Baked))
            File.WriteAllBytes(file, File.ReadAllBytes(file)[..20]);
        _content.With("models/toy-2.xml", Toy("00FF00"));
        Assert.Equal((first, second), Pack());
    }

    private static string Toy(string color) =>
        $"""<part of="models/stand"><into slot="top"><ball color="{color}"/></into></part>""";

    private (string First, string Second) Pack()
    {
        Assert.Empty(_content.Pack().Faults);
        return (Picture("toy1"), Picture("toy2"));

        string Picture(string name) => Convert.ToHexString(File.ReadAllBytes(_content.Packed($"builtin/{name}.png")));
    }
}
