using System.Runtime.CompilerServices;
using Movra.Engine.Assets;
using Movra.Engine.Drawing;

namespace Movra.Engine.Tests.Assets;

public sealed class AssetStoreTests : AssetTest
{
    private const string Atlas = """
        {"texture": "atlases/ui", "scale": 2, "sprites": {
          "icon": {"x": 4, "y": 2, "w": 10, "h": 8, "border": [1, 2, 3, 4], "pad": [0, 0, 5, 0]},
          "dot": {"x": 0, "y": 0, "w": 2, "h": 2}}}
        """;

    [Fact]
    public void Sprites_are_found_by_name_in_the_atlas_that_holds_them()
    {
        Content.Add("atlases/index.json", """{"icon": "atlases/ui", "dot": "atlases/ui", "lost": "atlases/none"}""");
        Content.Add("atlases/ui.json", Atlas);
        Content.Add("atlases/ui.png", new Bitmap(32, 16).ToPng());

        var (atlas, sprite) = Store.FindSprite("icon")!.Value;
        Assert.Equal(new AtlasSprite("icon", 4, 2, 10, 8, 1, 2, 3, 4, 0, 0, 5, 0) { Scale = 2 }, sprite);
        Assert.Equal((32, 16), (atlas.Texture.Width, atlas.Texture.Height));
        Assert.Same(atlas, Store.FindSprite("dot")!.Value.Atlas);

        var checkpoint = Store.MissingAssets.Mark();
        Assert.Null(Store.FindSprite("lost"));
        Assert.Null(Store.FindSprite("none"));
        Assert.Equal([("SpriteAtlas", "atlases/none"), ("Sprite", "lost"), ("Sprite", "none")],
            Store.MissingAssets.Since(checkpoint));
        Assert.Empty(Logged);
    }

    [Fact]
    public void Sources_mounted_later_take_precedence_and_loaded_assets_stay_cached()
    {
        Content.Add("Data/a.json", "{}");
        Assert.Null(Store.Load<Texture>("data/b"));
        var later = new MemorySource();
        later.Add("data/b.png", new Bitmap(3, 1).ToPng());
        later.Add("Data/a.json", "[]");
        Store.Mount(later);
        Assert.Equal(3, Store.Load<Texture>("data/b")!.Width);
        var text = Store.Load<TextAsset>("Data/a");
        Assert.Equal("[]", text!.Text);

        Store.Unmount(later);
        Assert.Same(text, Store.Load<TextAsset>("data/A"));
    }

    [Fact]
    public void Material_files_set_shader_values_by_name()
    {
        Content.Add("wood.png", new Bitmap(3, 1).ToPng());
        Content.Add("wood.material",
            """<material shader="Lit" queue="2100" _TintColor="FF0000" _MainTex="wood" _Fade="0.5"/>""");
        Content.Add("lost.material", """<material shader="Lit" _MainTex="none"/>""");
        var wood = Store.Load<Material>("wood")!;
        Assert.Equal(("Lit", 2100, 0.5f), (wood.Shader.Name, wood.RenderQueue, wood.GetFloat("_Fade")));
        Assert.Equal((new Color(1, 0, 0), 3), (wood.GetColor("_TintColor"), wood.MainTexture!.Width));
        Assert.Equal("FF00FF", Store.Load<Material>("lost")!.Color.ToHex());
        Assert.Equal("lost.material is broken: there is no texture none", Assert.Single(Logged).Text);
    }

    [Theory]
    [InlineData("a.png", "no picture")]
    [InlineData("a.pixels", "no picture")]
    [InlineData("a.json", "{\"texture\": \"a\"")]
    [InlineData("a.json", "{\"texture\": \"none\", \"sprites\": {}}")]
    public void A_broken_file_is_logged_once(string file, string content)
    {
        Content.Add(file, content);
        var isPicture = file != "a.json";
        for (var i = 0; i < 2; i++)
            Assert.Equal(isPicture ? 32 : null,
                isPicture ? Store.Load<Texture>("a")?.Width : Store.Load<SpriteAtlas>("a")?.Texture.Width);
        Assert.StartsWith(file + " is broken: ", Assert.Single(Logged).Text);
    }

    [Fact]
    public void Only_unreferenced_assets_are_unloaded()
    {
        Content.Add("held.txt", "1");
        Content.Add("free.txt", "2");
        var held = Store.Load<TextAsset>("held");
        var free = LoadFree();
        Store.UnloadUnused();
        GC.Collect();
        Assert.False(free.IsAlive);
        Assert.Same(held, Store.Load<TextAsset>("held"));
        Assert.Equal("2", Store.Load<TextAsset>("free")!.Text);

        EngineObject.DestroyNow(held);
        Assert.NotSame(held, Store.Load<TextAsset>("held"));
    }

    [Fact]
    public void Atlases_stay_loaded_when_a_bundle_is_mounted()
    {
        Content.Add("atlases/index.json", """{"icon": "atlases/ui"}""");
        Content.Add("atlases/ui.json", Atlas);
        Content.Add("atlases/ui.png", new Bitmap(32, 16).ToPng());
        var atlas = FindAtlas();
        Store.Mount(new MemorySource());
        Store.UnloadUnused();
        GC.Collect();
        Assert.True(atlas.IsAlive);
    }

    [Fact]
    public void A_scene_loads_even_if_the_cache_is_cleared_meanwhile()
    {
        Content.Add("scenes/hills.xml", "<scene/>");
        Store.Mount(new CacheClearingSource(Store));
        Assert.NotNull(Store.Load<Template>("scenes/hills"));
    }

    [Fact]
    public void Many_threads_share_one_asset()
    {
        Content.Add("a.png", new Bitmap(200, 200).ToPng());
        Content.Add("A.xml", """<object><Holder template="B"/></object>""");
        Content.Add("B.xml", """<object><Holder template="A"/></object>""");
        Movra.Engine.Templates.ComponentTypes.AddAssembly(typeof(Holder).Assembly);

        var textures = Enumerable.Range(0, 16).AsParallel().Select(_ => Store.Load<Texture>("a")).Distinct();
        Assert.Single(textures);
        Parallel.For(0, 16, i => Store.Load<Template>(i % 2 == 0 ? "A" : "B"));
        var b = Store.Load<Template>("A")!.Instantiate().Need<Holder>().Template!.Instantiate();
        Assert.Equal("A", b.Need<Holder>().Template!.Name);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference LoadFree() => new(Store.Load<TextAsset>("free"));

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference FindAtlas() => new(Store.FindSprite("icon")!.Value.Atlas);

    public sealed class Holder : Component
    {
        public Template? Template;
    }

    /// <summary>A source without files that clears the store's cache whenever a file is requested.</summary>
    private sealed class CacheClearingSource(AssetStore store) : IAssetSource
    {
        public byte[]? Read(string file)
        {
            store.UnloadUnused();
            return null;
        }
    }
}
