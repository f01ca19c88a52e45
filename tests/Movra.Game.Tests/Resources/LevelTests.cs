namespace Movra.Game.Tests.Resources;

public class LevelTests : GameTest
{
    public LevelTests()
    {
        foreach (var level in new[] { "hills", "lake", "zhucheng" })
            Files.Add($"scenes/{level}.xml", $"""
                <scene><object name="Static"/><object name="{level}_logic"/><object name="Crowd"/><object name="EditorOnly"/></scene>
                """);
    }

    [Theory]
    [InlineData("hills", "{}", true)]
    [InlineData("hills", """{"no_cache":true}""", false)]
    [InlineData("zhucheng", "{}", false)]
    public void Static_parts_of_a_level_are_cached_for_the_next_visit(string level, string properties, bool isCached)
    {
        LoadLevel(level, properties);
        var staticPart = Host.Scenes.Find("/Static")!;
        LoadLevel("lake");
        Assert.Equal(isCached, ResourceManager.IsLevelCache(level));
        Assert.Equal(isCached, !staticPart.IsDestroyed);

        LoadLevel(level, properties);

        Assert.False(ResourceManager.IsLevelCache(level));
        Assert.Equal(isCached, ReferenceEquals(staticPart, Host.Scenes.Find("/Static")));
        Assert.True(Host.Scenes.Find($"/{level}_logic")!.ActiveInHierarchy);
        Assert.Equal(isCached, Host.Scenes.Find("/Crowd") == null);
        Assert.NotNull(GlobalManager.sceneRoot);
    }

    [Fact]
    public void A_level_is_filled_before_it_is_shown()
    {
        var (filler, callbackNames, progressValues) = (new LevelFiller(), new List<string>(), new List<float>());
        LoadingMgr.instance.LoadScene("hills", filler, (name, _) =>
        {
            callbackNames.Add(name);
            return Enumerable.Empty<object>().GetEnumerator();
        });
        for (var i = 0; i < 30_000 && LoadingMgr.instance.GetLoadProgress() < 1; i++)
        {
            Host.RunFrame(0.02f);
            Thread.Sleep(1);
            progressValues.Add(LoadingMgr.instance.GetLoadProgress());
        }

        Assert.Equal(["scene_load_ok", "scene_all_ready"], filler.Calls.Concat(callbackNames));
        Assert.Equal(progressValues.Order(), progressValues);
        Assert.Contains(progressValues, progress => Math.Abs(progress - 0.45f) < 0.001f);
        Assert.Equal(1, progressValues[^1]);
        Assert.Equal("hills", Game.currentScene.GetString("scene_name"));
    }

    [Fact]
    public void A_level_that_was_left_while_loading_does_not_disturb_the_login()
    {
        var (filler, calls) = (new LevelFiller(), 0);
        LoadingMgr.instance.LoadScene("hills", filler, (_, _) =>
        {
            calls++;
            return Enumerable.Empty<object>().GetEnumerator();
        });
        Host.RunFrame(0.02f);
        Game.GotoState("UserPlatformLogin", new JsonTree());
        RunUntilLoaded();

        Assert.Equal((0, 0), (filler.Calls.Count, calls));
        Assert.True(UIMgr.instance.IsUIActive("PlatformLoginUI"));
        Assert.False(UIMgr.instance.IsUIActive("CloudLoadingUI"));
    }

    [Fact]
    public void A_level_that_fails_to_load_closes_the_loading_screen()
    {
        LoadingMgr.instance.LoadScene("hills", null,
            static (_, _) => throw new InvalidOperationException("broken on purpose"));
        RunUntilLoaded();
        Assert.False(UIMgr.instance.IsUIActive("CloudLoadingUI"));
    }

    private void RunUntilLoaded()
    {
        for (var i = 0; i < 30_000 && LoadingMgr.instance.isLoading; i++)
        {
            Host.RunFrame(0.02f);
            Thread.Sleep(1);
        }
        Host.Run(2);
    }

    private void LoadLevel(string level, string properties = "{}")
    {
        var load = ResourceManager.LoadLevelAsync(level, null, null, JsonTree.Parse(properties)!);
        RunUntilDone(load);
    }

    private sealed class LevelFiller : ILoadLevelCallback
    {
        public List<string> Calls { get; } = [];

        public System.Collections.IEnumerator StartLoad(string name, JsonTree ps)
        {
            Calls.Add(name);
            yield return null;
            yield return null;
        }

        public float GetLoadProgress() => 0.5f;
    }
}
