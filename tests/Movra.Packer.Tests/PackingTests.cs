/*
 * Packs small content folders and checks the files, the faults and the executed steps that result.
 * Most tests pack the same folder several times, because what they check is the difference between
 * runs: what is done again, what is deleted and what survives a fault. Faults are compared by
 * file, line or part of the message. The two theories at the end pack one faulty folder per case
 * and demand exactly one fault, so the rest of their content must be valid.
 */
using System.IO.Compression;
using System.Text.Json.Nodes;

namespace Movra.Packer.Tests;

public sealed class PackingTests : IDisposable
{
    /// <summary>
    /// A valid atlas with the single sprite a. Tests also use it to return to a good or smaller
    /// atlas.
    /// </summary>
    private const string Atlas = """<atlas><box name="a" size="10" fill="#f00"/></atlas>""";

    private readonly ContentFolder _content = new();

    public void Dispose() => _content.Dispose();

    [Fact]
    public void OnlyChangedFilesArePackedAgain()
    {
        _content.Write("art/ui.xml", Atlas).Write("tables/misc.json", """{"a": 1}""").Write("tables/item.json", "{}")
            .Write("UI/Bag.xml", "<template/>");
        Assert.NotEmpty(_content.Pack().ExecutedSteps);
        // Nothing has changed since the first run, so not even the steps that combine several
        // files may run.
        Assert.Empty(_content.Pack().ExecutedSteps);

        _content.Write("tables/misc.json", """{"a": 2}""");
        // Changing one value repeats the step of that table and the two that depend on it, in this
        // order. The atlas, the template and the item table are left alone.
        Assert.Equal(["table misc", "downloads", "names in misc"], _content.Pack().ExecutedSteps);

        // The packed copies must go along with their sources. The run after that must be idle
        // again, which shows that the removal itself is not taken for a change each time.
        _content.Remove("UI/Bag.xml");
        _content.Remove("tables/item.json");
        _content.Pack();
        Assert.False(File.Exists(_content.PackedPath("builtin/UI/Bag.xml")));
        Assert.False(File.Exists(_content.PackedPath("builtin/config/item.json")));
        Assert.Empty(_content.Pack().ExecutedSteps);
    }

    [Fact]
    public void SubfoldersAreLeftOutOfPathsAndTheirTablesAreMerged()
    {
        _content.Write("UI/Items/Bag/Bag.xml", "<template/>").Write("UI/Items/Bag/Bag.json", "{}")
            .Write("Previews/stage.xml", "<template/>")
            .Write("tables/item.json", """{"Z": {"a": 1}}""").Write("tables/Heroes/item.json",
                """{"Z": {"a": 1, "b": 2}, "H": {}}""");
        Assert.Empty(_content.Pack().Errors);
        // The listing includes folders, so this also proves that no Items folder is made and that
        // Bag.json is not put beside the template.
        Assert.Equal(["Bag.xml"],
            Directory.GetFileSystemEntries(_content.PackedPath("builtin/UI")).Select(Path.GetFileName));
        Assert.True(File.Exists(_content.PackedPath("builtin/stage.xml")));
        // Both item tables define Z. The value a is 1 in both, which is no conflict, so the rows
        // are joined to a and b, and H is added after them.
        Assert.Equal("""{"Z":{"a":1,"b":2},"H":{}}""", _content["builtin/config/item.json"]);

        // The new bag.xml differs from Bag.xml only in case and still counts as the same packed
        // file. The third item table says 3 where Z.b is already 2. Exactly these two faults must
        // come, in this order.
        var faults = _content.Write("UI/Shops/bag.xml", "<template/>")
            .Write("tables/Shops/item.json", """{"Z": {"b": 3}}""").Pack().Errors;
        Assert.Collection(faults,
            duplicate => Assert.Contains("also made from UI/Items/Bag/Bag.xml", duplicate.Message),
            conflict => Assert.Contains("\"Z.b\" is 2", conflict.Message));
    }

    [Fact]
    public void AFullAtlasContinuesOnAnotherPage()
    {
        // Three boxes of 1030 by 700 are too much for one page. The first two share the page big,
        // and the third goes to big-2.
        var boxes = string.Concat(
            "abc".Select(name => $"""<box name="{name}" size="1030 700" slice="" fill="#f00"/>"""));
        Assert.Empty(_content.Write("art/big.xml", $"<atlas>{boxes}</atlas>").Pack().Errors);
        var index = JsonNode.Parse(_content["builtin/atlases/index.json"])!.AsObject();
        Assert.Equal(["atlases/big", "atlases/big", "atlases/big-2"], index.Select(sprite => (string?)sprite.Value));

        // With one small sprite left, the second page is no longer needed and its file must be
        // deleted.
        _content.Write("art/big.xml", Atlas).Pack();
        Assert.False(File.Exists(_content.PackedPath("builtin/atlases/big-2.pixels")));
    }

    [Fact]
    public void AFaultyFileIsReportedEachTimeAndItsLastGoodResultStays()
    {
        _content.Write("art/ui.xml", Atlas).Write("tables/misc.json", """{"a": 1}""").Pack();
        _content.Write("tables/misc.json", "{\n  \"a\": oops\n}").Write("art/ui.xml",
            "<atlas>\n  <box name=\"b\" fill=\"red\"/>\n</atlas>");
        // The files do not change between the two runs. A faulty file must not count as done, or
        // the second run would report nothing.
        for (var i = 0; i < 2; i++)
            Assert.Equal([("ui.xml", 2), ("misc.json", 2)],
                _content.Pack().Errors.Select(f => (Path.GetFileName(f.File), f.Line)));
        Assert.Equal("""{"a":1}""", _content["builtin/config/misc.json"]);
        // The index still names sprite a from the good atlas, although the source now defines only
        // b.
        Assert.Contains("\"a\"", _content["builtin/atlases/index.json"]);
    }

    [Fact]
    public void AfterAFailedPackingRevertedFilesArePackedAgain()
    {
        const string table = """{"a": 1}""";
        _content.Write("art/ui.xml", Atlas).Write("tables/misc.json", table).Pack();
        // Only the atlas fails here, while the table is valid with the value 2.
        Assert.Single(_content.Write("art/ui.xml", "<atlas>").Write("tables/misc.json", """{"a": 2}""").Pack().Errors);
        // Both sources are back to their first texts. If they were compared with the state before
        // the failed run, the table would seem unchanged and the packed file could keep the 2.
        _content.Write("art/ui.xml", Atlas).Write("tables/misc.json", table).Pack();
        Assert.Equal("""{"a":1}""", _content["builtin/config/misc.json"]);
    }

    [Fact]
    public void ClientsFindEveryTableAndTextThroughTheManifests()
    {
        // The range makes page_1 and page_2, each with one text per language in the order of
        // languages.json. Number 2 therefore reads "Page 2" in English and "第2页" in Chinese-S.
        _content.Write("languages.json", """["English", "Chinese-S"]""")
            .Write("texts/a.json", """{"{1..2}": {"page_{n}": ["Page {n}", "第{n}页"]}}""")
            .Write("tables/misc.json", """{"bgm_main": "music/city"}""")
            .Write("client.json", """{"channel": "c"}""").Pack();
        var folder = _content.PackedPath("download/StandaloneWindows64");
        // The way of a client: the index leads from a table or language to the name of a bundle,
        // and the bundle list from that name to its file, size and hash.
        var index = Read("0.1.4/0.1.4_update.json")["index"]!;
        var bundles = Read("0.1.4/0.1.4_bundle.json")["bundles"]!;
        var shipped = JsonNode.Parse(_content["builtin/client.json"])!["bundles"]!;
        foreach (var (key, expectedText) in new[]
            { ("misc", "music/city"), ("English", "Page 2"), ("Chinese-S", "第2页") })
        {
            var name = (string)index[key]!;
            var record = bundles[name]!;
            var file = Path.Combine(folder, "bundles", (string)record["file"]!);
            // The size must be the true length of the file, and the hash must equal the one in the
            // client.json that is packed with the built-in files.
            Assert.Equal(new FileInfo(file).Length, (long)record["size"]!);
            Assert.Equal((string)record["hash"]!, (string)shipped[name]!["hash"]!);
            using var zip = ZipFile.OpenRead(file);
            // Within the bundle, the entry is named after the table or language, not after the
            // bundle.
            using var reader = new StreamReader(zip.GetEntry(key + ".json")!.Open());
            Assert.Contains(expectedText, reader.ReadToEnd());
        }

        JsonNode Read(string file) => JsonNode.Parse(File.ReadAllText(Path.Combine(folder, file)))!;
    }

    [Fact]
    public void AssetsOfABundleAreNotPackedAnywhereElse()
    {
        // Both atlases have a sprite called a. That causes no fault here, because Festival belongs
        // to the bundle theme and is kept out of the built-in index.
        _content.Write("art/ui.xml", Atlas)
            .Write("art/Festival.xml", """<atlas><box name="a" size="10" fill="#0f0"/></atlas>""")
            .Write("bundles.json", """{"theme": ["atlases/Festival"]}""");
        Assert.Empty(_content.Pack().Errors);
        Assert.False(File.Exists(_content.PackedPath("builtin/atlases/Festival.pixels")));
        Assert.DoesNotContain("Festival", _content["builtin/atlases/index.json"]);
        // The file name has a further part after theme_, so the file is searched for by pattern.
        // Exactly one may match.
        var file = Assert.Single(
            Directory.GetFiles(_content.PackedPath("download/StandaloneWindows64/bundles"), "theme_*.bundle"));
        using var zip = ZipFile.OpenRead(file);
        Assert.Equal(["atlases/Festival.json", "atlases/Festival.pixels"], zip.Entries.Select(e => e.FullName));
        // The update manifest tells which bundle holds the atlas.
        Assert.Contains("\"Festival\":\"theme\"", _content["download/StandaloneWindows64/0.1.4/0.1.4_update.json"]);

        // Without bundles.json the atlas returns to the built-in files and the old bundle is
        // deleted. The atlas ui goes at the same time, so that Festival has the only sprite a;
        // otherwise both would be in the built-in index.
        _content.Remove("bundles.json");
        _content.Remove("art/ui.xml");
        Assert.Empty(_content.Pack().Errors);
        Assert.True(File.Exists(_content.PackedPath("builtin/atlases/Festival.pixels")));
        Assert.False(File.Exists(file));
    }

    /// <summary>
    /// Each case has one mistake and a piece of the expected message. The single brace, for
    /// instance, is reported with the message of the JSON reader, which mentions the depth.
    /// </summary>
    [Theory]
    [InlineData("texts/a.json", """{"a": ["A"]}""", "needs one text for each")]
    [InlineData("texts/a.json", """{"a": ["A", "B"], "a": ["A", "B"]}""", "a")]
    [InlineData("texts/a.json", """{"a": ["{0} or {1}", "{1}"]}""", "different placeholders")]
    [InlineData("tables/a.json", """{"{1..3}": {"x": "=n +* 2"}}""", "formula")]
    [InlineData("sounds/ui.json", """{"s": {"tracks": [{"voice": "kazoo", "notes": "A4"}]}}""", "kazoo")]
    [InlineData("sounds/ui.json", """{"s": {"tracks": [{"voice": "bell", "notes": "H4"}]}}""", "H4")]
    [InlineData("sounds/ui.json", "{", "depth")]
    [InlineData("art/a.xml", "<atlas><box name='x'></atlas>", "end tag")]
    [InlineData("art/a.xml", """<atlas><box name="x"/><box name="x"/></atlas>""", "two sprites")]
    [InlineData("art/a.xml", """<atlas><box name="x" look="gone"/></atlas>""", "gone")]
    [InlineData("art/a.xml", """<atlas><box name="x" shadow="1 2 #000"/></atlas>""", "1 2 #000")]
    public void ContentThatCannotBePackedIsReported(string file, string text, string expected)
    {
        // Two languages are set for every case, so a text with one entry is too short and one with
        // two is complete.
        var faults = _content.Write("languages.json", """["English", "Chinese-S"]""").Write(file, text).Pack().Errors;
        var fault = Assert.Single(faults);
        Assert.EndsWith(Path.GetFileName(file), fault.File);
        Assert.Contains(expected, fault.Message);
    }

    /// <summary>
    /// Each case names a table and the columns that spoil its row a. For example, the first gives
    /// skill a the attack type kick, while skill b keeps general.
    /// </summary>
    [Theory]
    [InlineData("skill", """ "attack_type":"kick" """, "no attack type \"kick\"")]
    [InlineData("skill", """ "attack_type":"fly" """, "can hit the targets")]
    [InlineData("skill", """ "skill_type":4 """, "skill_condition_type")]
    [InlineData("skill", """ "execute_begin_time":[0, 1] """, "for each hit")]
    [InlineData("skill", """ "target_effect":{"1":{"id":"gone"}} """, "no effect \"gone\"")]
    [InlineData("skill", """ "summon_monster_id":"gone" """, "no hero or monster")]
    [InlineData("effect", """ "effect_type":"Luck" """, "no effect type")]
    [InlineData("effect", """ "fx_id":"gone" """, "no fx \"gone\"")]
    [InlineData("effect", """ "effect_type":"DunJi","numeric_type":"decrease_damage","radius":[3] """, "list of 2")]
    [InlineData("effect", """ "effect_type":"Thorn","thorn_damage_type":[1],"damage_type":1 """, "never stop")]
    [InlineData("effect", """ "effect_type":"Composite","attach_effect_id":["a"] """, "part of itself")]
    [InlineData("monster", """ "skill":{"gone":1} """, "no skill")]
    [InlineData("spawn", """ "wave_1_heros":"gone,1" """, "no monster")]
    [InlineData("spawn", """ "wave_1_heros":"a,2,b" """, "needs a count")]
    [InlineData("spawn", """ "wave_1_heros":"a,5,b,5" """, "line up")]
    [InlineData("spawn", """ "wave_2_heros":"a,1" """, "wave_2_dist")]
    public void SkillsAndEffectsThatCannotWorkAreReported(string table, string columns, string expected)
    {
        // These are the known effect types. Luck is missing and is reported for that. Composite is
        // missing too, yet its case expects only the fault that the effect contains itself.
        _content.Write("tables/effect_buf_type.json", """{"{Basic,DunJi,Thorn}": {}}""");
        Write("effect", """ "effect_type":"Basic" """);
        Write("monster", """ "skill":{"a":1} """);
        // A wave lists monsters and counts in turn, here two of monster a. The tables refer to
        // each other by the rows a and b, so all four must be written before packing.
        Write("spawn", """ "wave_1_dist":7,"wave_1_heros":"a,2" """);
        Write("skill", """
            "id":"{id}","skill_type":1,"target_type":1,"attack_type":"general","execute_action_id":"Attack1","execute_depth":[1]
            """);

        // Fails also if the spoiled row sets off a second fault in a table that refers to it.
        var fault = Assert.Single(_content.Pack().Errors);
        Assert.EndsWith($"{table}.json", fault.File);
        Assert.Contains(expected, fault.Message);

        // Gives rows a and b the valid columns, then repeats row a with the columns of the case if
        // this is the table under test. Later columns replace earlier ones of the same name, and
        // row b stays valid. For the other tables the repeated row is empty.
        void Write(string name, string validColumns) =>
            _content.Write($"tables/{name}.json",
                $$"""{"{a,b}": { {{validColumns}} }, "a": { {{(name == table ? columns : "")}} } }""");
    }
}
