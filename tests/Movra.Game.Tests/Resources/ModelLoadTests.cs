namespace Movra.Game.Tests.Resources;

public class ModelLoadTests : GameTest
{
    private readonly SceneObject _parent;
    private int _readyCount;

    public ModelLoadTests()
    {
        _parent = new SceneObject("stage");
        Files.Add("knight.xml", "<object name=\"knight\"/>");
        Files.Add("horse.xml", "<object name=\"horse\"><object name=\"Ride_On\"/></object>");
    }

    [Theory]
    [InlineData("knight", "", "/stage/knight", 1)]
    [InlineData("knight", "horse", "/stage/horse/Ride_On/knight", 1)]
    [InlineData("nobody", "horse", null, 0)]
    [InlineData("knight", "nothing", null, 0)]
    [InlineData("", "", null, 0)]
    public void Model_sits_on_its_mount(string model, string mount, string? path, int expectedReadyCount)
    {
        var load = LoadModel(model, mount);
        RunUntilDone(load);

        Assert.Equal(path, load.model == null ? null : load.model.Path);
        Assert.Equal(expectedReadyCount, _readyCount);
        Assert.Equal(expectedReadyCount == 1 ? IWaitForLoad.STATE.LOADED : IWaitForLoad.STATE.ERROR, load.state);
        Assert.Equal(expectedReadyCount, load.model == null
            ? 0 : load.model.Children.Count(child => child.Name == "shadow"));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(20)]
    public void Cancelled_load_leaves_nothing_behind(int frames)
    {
        var load = LoadModel("knight", "horse");
        for (var i = 0; i < frames; i++)
            Host.RunFrame(0.02f);

        load.Cancel();
        Host.Run(1);

        Assert.True(load.isLoadOver);
        Assert.Null(load.value);
        Assert.Equal(0, _parent.ChildCount);
    }

    [Fact]
    public void Units_are_returned_in_the_requested_order()
    {
        Files.Add("config/hero.json",
            """{"1":{"type":"hero","res_path":"knight"},"2":{"type":"hero","res_path":"nobody"}}""");
        var actor = ObjectBuilder.CreateEmptyActor(ACTOR_LIFE.DONT_DELETE, new JsonTree());
        var load = new WaitForCreateXObjects(actor,
            [.. new[] { "1", "2", "1" }.Select(id => JsonTree.Create("id", id))]);
        ResourceManager.ScheduleWaitForRequest(load);
        RunUntilDone(load);

        Assert.Equal((3, 3, 1f), (load.count, load.finished, load.progress));
        Assert.Equal([true, false, true], load.GetResults().Select(unit => unit.xo != null));
    }

    private XLoadModel LoadModel(string model, string mount)
    {
        var load =
            new XLoadModel(_parent, model, 1, mount, shadow: true, new XUIEventCallback(null, _ => _readyCount++));
        ResourceManager.ScheduleWaitForRequest(load);
        return load;
    }
}
