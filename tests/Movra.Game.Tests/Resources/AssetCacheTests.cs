using Movra.Engine.Assets;

namespace Movra.Game.Tests.Resources;

public class AssetCacheTests : GameTest
{
    [Theory]
    [InlineData(9, false, 0)]
    [InlineData(10, false, 4)]
    [InlineData(15, false, 5)]
    [InlineData(15, true, 0)]
    public void Idle_assets_are_unloaded_gradually(int count, bool immediately, int remaining)
    {
        ResourceManager.UnloadUnusedResources(true, true);
        for (var i = 0; i < count; i++)
        {
            Files.Add($"note{i}.txt", "");
            ResourceManager.Load<TextAsset>($"note{i}");
        }
        ResourceManager.UnloadUnusedResources(false, false);
        Assert.Equal(count, CountCached());

        if (!immediately)
            Host.Run(GlobalManager.defaultCacheClearInterval + 1, 0.25f);
        ResourceManager.UnloadUnusedResources(false, immediately);

        Assert.Equal(remaining, CountCached());

        // Counting the assets also marks them as used, which postpones their unloading.
        int CountCached() => Enumerable.Range(0, count).Count(i => ResourceManager.IsAssetCache<TextAsset>($"note{i}"));
    }

    [Fact]
    public void Assets_of_two_kinds_may_share_a_path()
    {
        Files.Add("unit.txt", "ada");
        Files.Add("unit.xml", "<object/>");

        Assert.Equal("ada", ResourceManager.LoadTextAsset("unit"));
        Assert.False(ResourceManager.IsAssetCache<Template>("unit"));
        Assert.NotNull(ResourceManager.Load<Template>("unit"));
        ResourceManager.DestroyAssetCache<TextAsset>("unit");
        Assert.True(ResourceManager.IsAssetCache<Template>("unit"));
        Assert.False(ResourceManager.IsAssetCache<TextAsset>("unit"));
    }

    [Fact]
    public void Loading_a_missing_asset_ends_without_an_object()
    {
        var loads = new[] { new WaitForLoadAsset<Template>("nowhere"), new WaitForLoadAsset<Template>("nowhere") };
        Array.ForEach(loads, ResourceManager.ScheduleWaitForRequest);
        Host.Run(0.3f);

        Assert.All(loads, load => Assert.Equal((IWaitForLoad.STATE.LOADED, null), (load.state, load.GetObject())));
    }

    [Fact]
    public void A_loader_that_throws_ends_in_the_error_state()
    {
        var broken = new BrokenLoader();
        ResourceManager.ScheduleWaitForRequest(broken);
        Assert.Equal(IWaitForLoad.STATE.LOADING, broken.state);

        RunUntilDone(broken);

        Assert.Equal((IWaitForLoad.STATE.ERROR, "BrokenLoader broke off"), (broken.state, broken.loading_desc));
    }

    private sealed class BrokenLoader : IWaitForLoad
    {
        public override System.Collections.IEnumerator StartLoad()
        {
            state = STATE.LOADING;
            yield return null;
            throw new InvalidOperationException("broken on purpose");
        }
    }
}
