/*
 * Loads scenes from XML content and checks which root objects remain. A load only takes effect
 * while frames run, so the tests start one, call RunUntilDone and then compare the roots and the
 * log.
 */
using Movra.Engine.Tests.Assets;

namespace Movra.Engine.Tests.Scenes;

public sealed class SceneLoadTests : AssetTest
{
    [Fact]
    public void A_new_scene_replaces_all_objects_that_are_not_kept()
    {
        Content.Add("scenes/start.xml",
            "<scene><object name=\"Root\"/><object name=\"Desktop\"><object name=\"Camera\"/></object></scene>");
        Content.Add("scenes/city.xml", "<scene><object name=\"City\"/></scene>");
        Host.Scenes.LoadNow("start");
        Assert.Equal(["Root", "Desktop"], Names());
        var camera = Host.Scenes.Find("/Desktop/Camera")!;
        // The camera is a child of Desktop, which goes away with the old scene. It survives by
        // itself and appears as a root.
        camera.KeepAcrossScenes();

        var load = Host.Scenes.Load("city");
        // Load returns before anything is replaced, so the old roots are still there.
        Assert.Equal((false, "Root"), (load.IsDone, Names()[0]));
        RunUntilDone(load);
        Assert.Equal(["Camera", "City"], Names());
        Assert.Equal(("city", 1f, null), (Host.Scenes.CurrentName, load.Progress, Host.Scenes.CurrentLoad));
        Assert.Empty(Logged);
    }

    [Fact]
    public void The_scene_that_was_requested_last_stays()
    {
        // So many objects keep this load busy while the next one is requested. The overtaken load
        // must still report that it is done, and leave no objects behind.
        Content.Add("scenes/large.xml", $"<scene>{string.Concat(Enumerable.Repeat("<object/>", 20_000))}</scene>");
        var large = Host.Scenes.Load("large");
        RunUntilDone(Host.Scenes.Load(Movra.Engine.Scenes.Empty));
        Assert.True(large.IsDone);
        Assert.Empty(Host.Scenes.Roots);
        Assert.Empty(Logged);
    }

    [Fact]
    public void A_missing_scene_is_empty_and_logged()
    {
        _ = new SceneObject("old");
        RunUntilDone(Host.Scenes.Load("none"));
        Assert.Empty(Host.Scenes.Roots);
        Assert.Equal("there is no scene none", Assert.Single(Logged).Text);
    }

    private string[] Names() => [.. Host.Scenes.Roots.Select(o => o.Name)];
}
