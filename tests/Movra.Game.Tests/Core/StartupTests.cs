namespace Movra.Game.Tests.Core;

public class StartupTests : GameTest
{
    [Fact]
    public void Client_starts_without_a_window()
    {
        Assert.DoesNotContain(Logged, line => line.Kind >= LogSeverity.Error);
        Assert.Equal("Update", Game.currentState!.name);
        Assert.True(Game.currentState.isStartOK);
        Assert.Equal(
            ["ObjectBuilder", "HttpController", "PropController", "AssetBundleManager", "ResourceManager",
                "SoldierkManager", "TimeMgr"],
            GlobalManager.root.Components.Select(c => c.GetType().Name).Where(n => n != "GlobalManager").Take(7));
        Assert.Same(GlobalManager.root, GlobalManager.pool_node.Parent);
        Assert.Same(GlobalManager.hudRoot, Host.Scenes.Find("/Desktop/hudRoot"));
        Host.Run(1);
        Assert.True(Game.Enabled);
    }

    [Theory]
    [InlineData(1023, 30)]
    [InlineData(1024, 40)]
    [InlineData(1536, 70)]
    [InlineData(2048, 120)]
    [InlineData(2560, 180)]
    public void The_cache_is_cleared_less_often_with_more_memory(int megabytes, float seconds) =>
        Assert.Equal(seconds, GlobalManager.CacheClearInterval(megabytes));

    [Fact]
    public void Missing_parts_of_a_path_are_created_once()
    {
        var created = GlobalManager.CheckCreateSceneObject("/new/part");

        Assert.Equal("/new/part", created.Path);
        Assert.Same(created, GlobalManager.CheckCreateSceneObject("/new/part"));
    }

    [Fact]
    public void Lost_main_camera_is_found_again_and_reported()
    {
        EngineObject.DestroyNow(GlobalManager.mainCamera);
        var cameraObject = Host.Scenes.Find("MainCameraContainer/MainCamera")!;
        cameraObject.Tag = "";
        cameraObject.SetActive(false);
        var camera = cameraObject.AddComponent<Movra.Engine.Drawing.Camera>();

        Assert.Same(camera, GlobalManager.mainCamera);
        Assert.True(cameraObject.ActiveSelf);
        Assert.Contains(Logged, line => line.Text.Contains("can't find MainCameraTag |MainCamera tag:--visible:False"));
    }
}
