/*
 * Turns XML into templates and compares the objects they create with what the markup says. The
 * constructor registers the components and adds a theme and some reusable parts, which have to
 * exist before anything is parsed. Parse collects problems in _issues, while templates loaded
 * through Store report them to the log. Gauge is the main probe: it has a member for each kind of
 * value and records what it could see when it was created.
 */
using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Templates;
using Movra.Engine.Tests.Assets;

namespace Movra.Engine.Tests.Templates;

public sealed class TemplateTests : AssetTest
{
    private readonly List<TemplateIssue> _issues = [];

    public TemplateTests()
    {
        // Makes the gauge element and the Link component below known to the parser.
        ComponentTypes.AddAssembly(typeof(TemplateTests).Assembly);
        // The title style takes its tint from the text style and replaces the size. With a gap of
        // 8, the text {gap}0 becomes 80.
        Content.Add("UI/theme.xml", """
            <theme>
              <colors gold="FFCC00"/>
              <values gap="8"/>
              <style name="text" size="20" tint="gold"/>
              <style name="title" like="text" size="{gap}0"/>
            </theme>
            """);
        Content.Add("models/tree.xml", "<object x=\"1\"><object/></object>");
        Content.Add("models/wood.xml", "<template><part of=\"models/tree\"/><part of=\"models/tree\"/></template>");
        // The attributes of the template element are parameters with their defaults. The {0} names
        // none of them and stays as it is, and an empty width leaves the size unset without an
        // issue. The slot holds the caller's children, or its own content if there are none. The
        // bar refers to an object named inner, so children that replace the default must include
        // one.
        Content.Add("UI/parts/window.xml", """
            <template title="none" tone="gold" width="">
              <gauge name="frame" tint="{tone}" size="{width}" caption="[{0}]">
                <gauge name="bar" caption="{title}" next="inner"/>
                <object name="body"><slot><gauge name="inner"/></slot></object>
              </gauge>
            </template>
            """);
    }

    [Fact]
    public void All_values_are_set_before_the_first_hook_runs()
    {
        // Covers one value of each kind. SIZE shows that case doesn't matter, and the references
        // point to objects that come later in the markup.
        var instance = Instantiate("""
            <gauge x="3" turn="0,90,0" scale="2" layer="Tower" tag="XObject" SIZE="12.5" enabled="false" caption="a, b" mode="fast"
                   tint="11223344" offset="1, 2" many="1,2,3" points="1,2,3; 4,5,6" path="a/b" limit="7" span="1.02:03:04"
                   below="list/second" next="second" others="first, second" spot="./list">
              <object name="list"><gauge name="first"/><gauge name="second" active="false"/></object>
            </gauge>
            """);

        Assert.Empty(_issues);
        var gauge = instance.Need<Gauge>();
        var second = instance.Need("list/second");
        // Without a name attribute, the root is called after the last part of the template's path,
        // UI/Bag.
        Assert.Equal("Bag", instance.Name);
        // The layer was only set on the root, but the child has it too.
        Assert.Equal(("XObject", "Tower", new Vector3(3, 0, 0)),
            (instance.Tag, Layers.NameOf(second.Layer), instance.Transform.LocalPosition));
        Assert.Equal((12.5f, "a, b", GaugeMode.Fast, new Vector2(1, 2)),
            (gauge.Size, gauge.Caption, gauge.Mode, gauge.Offset));
        // The tint was written with eight digits, of which ToHex returns the first six. The span
        // 1.02:03:04 means one day, two hours, three minutes and four seconds.
        Assert.Equal(("112233", 7, new TimeSpan(1, 2, 3, 4)), (gauge.Tint.ToHex(), gauge.Limit, gauge.Span));
        Assert.Equal([1, 2, 3], gauge.Many);
        Assert.Equal([new(1, 2, 3), new(4, 5, 6)], gauge.Points);
        Assert.Same(second, gauge.Below);
        Assert.Same(second.GetComponent<Gauge>(), gauge.Next);
        Assert.Equal(2, gauge.Others.Length);
        Assert.Same(instance.Need("list").Transform, gauge.Spot);
        // Written by OnCreated, so the caption and even the reference to a child were in place by
        // then. The hook ran although the gauge is disabled.
        Assert.Equal("Bag a, b second", gauge.SeenAtCreation);
        Assert.False(gauge.IsRunning);
        Assert.False(second.ActiveInHierarchy);
    }

    [Fact]
    public void Each_instance_has_its_own_lists_and_references()
    {
        var template = Parse("<gauge many=\"1,2\" next=\"child\"><gauge name=\"child\"/></gauge>");
        var (a, b) = (template.Instantiate().Need<Gauge>(), template.Instantiate().Need<Gauge>());
        // If instances shared the template's list, this would empty the other one's as well.
        a.Many.Clear();
        Assert.Equal(2, b.Many.Count);
        Assert.Same(b.Object.Find("child"), b.Next!.Object);
    }

    [Fact]
    public void A_shape_that_a_setting_refers_to_is_not_merged_into_a_mesh()
    {
        var instance = Instantiate("<gauge below=\"sphere\"><box/><sphere/><cone/></gauge>");
        // The box and the cone no longer exist as children because they were merged. The sphere
        // has to stay an object of its own, or the reference would have no target.
        Assert.Equal("sphere", Assert.Single(instance.Children).Name);
        Assert.Same(instance.Find("sphere"), instance.Need<Gauge>().Below);
    }

    [Fact]
    public void Parts_take_parameters_attributes_components_and_children()
    {
        var instance = Instantiate("""
            <template>
              <object>
                <window name="a" title="Bag" x="5" limit="3"><Link/><gauge name="cell" style="title"/><gauge name="inner"/></window>
                <window name="b" title="@bag" tone="00FF00"/>
                <part of="models/tree" x="7"/>
                <part of="models/wood" name="wood" y="2"/>
                <gauge caption="@none"/>
              </object>
            </template>
            """);

        Assert.Empty(_issues);
        var (a, b) = (instance.Need("a"), instance.Need("b"));
        // The window has no parameter named x or limit, so both go to the root object of the part.
        Assert.Equal((5, 3), (a.Transform.LocalPosition.X, a.Need<Gauge>().Limit));
        Assert.Equal(("[{0}]", "Bag", "FFCC00"),
            (CaptionOf(a), CaptionOf(a.Need("bar")), a.Need<Gauge>().Tint.ToHex()));
        // The size and tint come from the title style, which takes the tint from the style it is
        // based on.
        Assert.Equal((80, "FFCC00"),
            (a.Need("body/cell").Need<Gauge>().Size, a.Need("body/cell").Need<Gauge>().Tint.ToHex()));
        Assert.NotNull(a.GetComponent<Link>());
        // The @ asks for a translation, which Parse fakes as <bag>. Without children of its own,
        // the second window keeps the slot's one default child.
        Assert.Equal(("<bag>", "00FF00", 1),
            (CaptionOf(b.Need("bar")), b.Need<Gauge>().Tint.ToHex(), b.Need("body").ChildCount));

        // The 7 given where the part is used wins over the x of 1 in the part itself.
        Assert.Equal((7, 1), (instance.Need("tree").Transform.LocalPosition.X, instance.Need("tree").ChildCount));
        Assert.Equal((2, 2), (instance.Need("wood").Transform.LocalPosition.Y, instance.Need("wood").ChildCount));
        // The translation of none is null. That is recorded as a missing asset and doesn't count
        // as an issue.
        Assert.Equal([("Text", "none")], Store.MissingAssets.Since(0));

        static string CaptionOf(SceneObject o) => o.Need<Gauge>().Caption;
    }

    [Fact]
    public void Method_calls_keep_their_targets_and_arguments_in_copies()
    {
        var instance = Instantiate("""
            <object name="a">
              <gauge name="switch" calls="Fill(3); other.Fill(5); other.Follow(/switch); ./lamp.Empty"><gauge name="lamp" size="9"/></gauge>
              <gauge name="other"/>
            </object>
            """);
        Assert.Empty(_issues);
        // The copy is made before any call has run, and its calls run first. If they still pointed
        // to the original's objects, the checks on the copy would fail.
        foreach (var o in new[] { instance.Clone(), instance })
        {
            o.Need("switch").Need<Gauge>().Calls.ForEach(c => c.Run());
            var other = o.Need("other").Need<Gauge>();
            // The first call fills the switch itself, the second its neighbour, and the last one
            // empties the lamp, whose size was 9.
            Assert.Equal((3, 0, 5),
                (o.Need("switch").Need<Gauge>().Size, o.Need("switch/lamp").Need<Gauge>().Size, other.Size));
            // The path /switch starts at the root, and each copy must find its own switch there.
            Assert.Same(o.Find("switch"), other.Below);
        }
    }

    /// <summary>
    /// Each row pairs a template with the start of its message, which names the file and the line.
    /// The number is that of the faulty element, or 0 where reading fails before any line is known.
    /// Errors inside a part name the part's file.
    /// </summary>
    [Theory]
    [InlineData("<gauge calls=\"Fill(x)\"/>", "UI/Bag.xml(1): \"x\" isn't a valid Single")]
    [InlineData("<gauge calls=\"Dispose\"/>", "UI/Bag.xml(1): Bag has no callable Dispose")]
    [InlineData("<gauge>\n<gauge sise=\"1\"/></gauge>", "UI/Bag.xml(2): gauge has no setting sise")]
    [InlineData("<gauge size=\"big\"/>", "UI/Bag.xml(1): size: \"big\" isn't a valid Single")]
    [InlineData("<gauge next=\"a/b\"/>", "UI/Bag.xml(1): there is no object a/b")]
    [InlineData("<gauge next=\"a\"><object name=\"a\"/></gauge>", "UI/Bag.xml(1): a has no Gauge")]
    [InlineData("<gauge><Nothing/></gauge>", "UI/Bag.xml(1): there is no component Nothing")]
    [InlineData("<gauge>\n\n<nothing/></gauge>", "UI/Bag.xml(3): there is no element or part nothing")]
    [InlineData("<gauge style=\"none\"/>", "UI/Bag.xml(1): there is no style none")]
    [InlineData("<gauge picture=\"texture/none\"/>", "UI/Bag.xml(1): picture: there is no Texture texture/none")]
    [InlineData("<loop/>", "UI/parts/loop.xml(1): UI/parts/loop contains itself")]
    [InlineData("<many/>", "UI/Bag.xml(1): too many objects")]
    [InlineData("<gauge>\n<gauge", "UI/Bag.xml(2): ")]
    [InlineData("<!DOCTYPE a [<!ENTITY b SYSTEM \"file:///etc/hostname\">]><gauge caption=\"&b;\"/>",
        "UI/Bag.xml(0): For security reasons")]
    [InlineData("", "UI/Bag.xml(0): ")]
    public void An_error_in_a_template_is_reported_with_its_line_and_the_rest_still_loads(string xml, string expected)
    {
        // Each part contains the next one twice, so 20 levels would create 2^20, or over a
        // million, of the innermost object. The limit has to stop this early.
        for (var i = 0; i < 20; i++)
            Content.Add($"UI/parts/many{(i == 0 ? "" : i)}.xml",
                $"<template><object><many{i + 1}/><many{i + 1}/></object></template>");
        Content.Add("UI/parts/many20.xml", "<template><object/></template>");
        Content.Add("UI/parts/loop.xml", "<template><object><loop/><loop/></object></template>");
        Content.Add("UI/Bag.xml", xml);
        Parse(xml);
        // The loop part contains itself twice and can report the same issue repeatedly, so
        // duplicates are removed first.
        Assert.StartsWith(expected, Assert.Single(_issues.Distinct()).ToString());
        // Loads the same text a second time through the store, which must still give a usable
        // template and log the problem just once.
        Assert.Equal("Bag", Store.Load<Template>("UI/Bag")!.Instantiate().Name);
        Assert.StartsWith(expected, Assert.Single(Logged).Text);
    }

    private SceneObject Instantiate(string xml) => Parse(xml).Instantiate();

    private Template Parse(string xml)
    {
        var library = Store.Templates;
        // Puts translated text in angle brackets so that tests can tell it from literal text. The
        // key none stands for a missing translation.
        library.Translate = key => key == "none" ? null : $"<{key}>";
        return library.Parse("UI/Bag", xml, _issues);
    }

    public enum GaugeMode
    {
        Slow,
        Fast,
    }

    /// <summary>
    /// The attribute gives the element its name, gauge. Templates can set both the properties and
    /// the public fields, and they write the enum's names in lower case.
    /// </summary>
    [TemplateKind("gauge")]
    public sealed class Gauge : Component
    {
        public float Size { get; set; }

        public string Caption { get; set; } = "";

        public GaugeMode Mode { get; set; }

        public Color Tint { get; set; }

        public Vector2 Offset;
        public List<int> Many = [];
        public Vector3[] Points = [];
        public string? Path;
        public int? Limit;
        public TimeSpan Span;
        public SceneObject? Below;
        public Gauge? Next;
        public Gauge[] Others = [];
        public Transform? Spot;
        public Texture? Picture;

        [NotInTemplate]
        public string SeenAtCreation = "";

        public List<ObjectCall> Calls = [];

        /// <summary>
        /// Methods with this attribute can be called from a template even though they are private.
        /// The argument is converted to the parameter's type, so Fill(x) is reported as an invalid
        /// Single.
        /// </summary>
        [Callable]
        private void Fill(float size) => Size = size;

        [Callable]
        private void Empty() => Size = 0;

        [Callable]
        private void Follow(SceneObject other) => Below = other;

        /// <summary>
        /// Records the values at this moment, which is how the first test proves that they were set
        /// before the hook.
        /// </summary>
        protected override void OnCreated() => SeenAtCreation = $"{Name} {Caption} {Next?.Name}";
    }

    /// <summary>
    /// Has no attribute, so markup uses the type's own name, Link.
    /// </summary>
    public sealed class Link : Component;
}
