using System.Text;
using Movra.Engine.Assets;
using Movra.Engine.Tests.Assets;
using Movra.Engine.Tests.Web;

namespace Movra.Game.Tests.Resources;

public class BundleTests : GameTest
{
    private readonly TestServer _server = new();
    private readonly Dictionary<string, byte[]> _files = new()
    {
        ["hero.bundle"] = Archive.Zip(("models/ada.xml", "<object/>"u8.ToArray())),
        ["fx.bundle"] = Archive.Zip(("fx/spark.xml", "<object/>"u8.ToArray())),
        ["rules.zip"] = Archive.Zip(("a/note.json", [0xEF, 0xBB, 0xBF, (byte)'{', (byte)'}']), ("map.bytes", [1, 2])),
    };

    public BundleTests()
    {
        _server.Reply = request => _files.TryGetValue(GetFileName(request), out var bytes)
            ? TestServer.Ok(Encoding.Latin1.GetString(bytes))
            : "HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\nConnection: close\r\n\r\n";
        ResourceManager.SetCurrentServerConfig(JsonTree.Create("down_url", $"http://{_server.Address}"));
        ResourceManager.ApplyManifest(JsonTree.Parse("""
            {"index":{"ada":"hero","spark":"fx","note":"rules","map":"rules"},"bundles":{
                "hero":{"file":"hero.bundle","hash":"01","size":5,"deps_bundle":["fx","lost","unknown"]},
                "fx":{"file":"fx.bundle","hash":"02","size":7},
                "lost":{"file":"lost.bundle","hash":"03","size":9},
                "rules":{"file":"rules.zip","hash":"04","size":11}}}
            """)!);
    }

    private static AssetBundleManager Bundles => AssetBundleManager.instance;

    public override void Dispose()
    {
        base.Dispose();
        _server.Dispose();
        GC.SuppressFinalize(this);
    }

    [Fact]
    public void Loading_an_asset_loads_its_bundle_and_dependencies_and_the_asset_outlives_them()
    {
        var load = new WaitForLoadAsset<Template>("models/ada");
        ResourceManager.ScheduleWaitForRequest(load);
        RunUntilDone(load);

        Assert.Equal("hero.bundle", GetFileName(_server.Requests[^1]));
        Assert.Equal(["fx.bundle", "lost.bundle"], _server.Requests.SkipLast(1).Select(GetFileName).Order());
        Assert.Equal((1, 1), (Bundles.GetAssetBundle("hero")!.refCount, Bundles.GetAssetBundle("fx")!.refCount));
        Bundles.UnloadUnusedBundles(immediately: true);
        Assert.NotNull(Bundles.GetAssetBundle("hero"));

        load.Dispose();
        Bundles.UnloadUnusedBundles(immediately: true);
        Bundles.UnloadUnusedBundles(immediately: true);
        Assert.Null(Bundles.GetAssetBundle("hero") ?? Bundles.GetAssetBundle("fx"));
        Assert.NotNull(ResourceManager.Load<Template>("models/ada"));
    }

    [Theory]
    [InlineData(119, true)]
    [InlineData(121, false)]
    public void Unused_bundle_stays_loaded_for_two_minutes(float seconds, bool isKept)
    {
        var bundle = Bundles.LoadAssetBundleAsync("fx")!;
        Assert.Same(bundle, Bundles.LoadAssetBundleAsync("fx"));
        RunUntilDone(bundle);

        Host.Run((float)(bundle.lastAccessTime + seconds - Time.Now), 0.25f);
        Bundles.UnloadUnusedBundles(immediately: false);

        Assert.Equal(isKept, Bundles.GetAssetBundle("fx") != null);
    }

    [Fact]
    public void Object_keeps_its_bundle_loaded()
    {
        var unit = new SceneObject("ada");
        unit.AddComponent<AssetBundleRef>().Init("fx/spark");
        var bundle = Bundles.GetAssetBundle("fx")!;
        Assert.Equal(1, bundle.refCount);

        EngineObject.DestroyNow(unit);

        Assert.Equal(0, bundle.refCount);
    }

    [Fact]
    public void Failed_bundle_is_downloaded_again_at_the_next_request()
    {
        _files.Remove("rules.zip", out var archive);
        var failedDownload = new WaitForDownloadAssetBundles(["fx", "rules"]);
        ResourceManager.ScheduleWaitForRequest(failedDownload);
        RunUntilDone(failedDownload);
        Assert.Equal(IWaitForLoad.STATE.ERROR, failedDownload.state);
        Assert.Null(Bundles.GetAssetBundle("rules"));

        _files["rules.zip"] = archive!;
        var secondDownload = Bundles.LoadAssetBundleAsync("rules")!;
        RunUntilDone(secondDownload);

        Assert.Equal(IWaitForLoad.STATE.LOADED, secondDownload.state);
        Assert.Equal("{}", ResourceManager.LoadTextFromZip("a/note"));
        Assert.Equal([1, 2], ResourceManager.LoadBytesFromZip("map")!);
        Assert.Null(secondDownload.LoadAsset<Template>("map"));
    }

    [Fact]
    public void Bundles_that_ship_with_the_program_are_not_downloaded()
    {
        ResourceManager.clientConfig = JsonTree.Parse("""{"bundles":{"fx":{"hash":"02"},"hero":{"hash":"old"}}}""")!;

        Assert.Equal(["fx"], new[] { "fx", "hero", "unknown" }.Where(Bundles.IsAssetBundleCache));
        Assert.Null(Bundles.LoadBundleOfAsset("fx/spark"));
        Assert.NotNull(Bundles.LoadBundleOfAsset("models/ada"));
    }

    private static string GetFileName(string request) => Path.GetFileName(request.Split(' ')[1]);
}
