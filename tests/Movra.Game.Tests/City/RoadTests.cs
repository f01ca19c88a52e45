using System.Collections;
using System.Diagnostics;
using Movra.Engine;
using Movra.Engine.Drawing;
using Movra.Engine.Tests.Drawing;
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.City;

/// <summary>A new player's road to a castle of level 3, by the buttons of a real window, with a restart on the way.</summary>
public sealed class RoadTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("movra-road-").FullName;
    private WindowHost _window = null!;
    private int _pictures;

    private static ZubCityController City => GlobalManager.main_actor!.GetZubCityController()!;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [WindowFact]
    public void Castle_reaches_level_3()
    {
        Play(() =>
        {
            Begin("1", "CastleBuildingInfoUI");
            Tap("UIMainUI", "Btn_Queue_Cell");
            WaitFor(() => City.castleLevel == 2);
            Begin("2", "CastleWallBuildingInfoUI");
        });
        Play(() =>
        {
            Assert.True(City.BuildingIsInQueue("2"));
            Assert.Equal((2, 1), (City.castleLevel, City.GetBuildLvByIdu("2")));
            Tap("UIMainUI", "Btn_Queue_Cell");
            WaitFor(() => City.GetBuildLvByIdu("2") == 2);

            Begin("1", "CastleBuildingInfoUI");
            var items = GlobalManager.main_actor!.GetZubItemController()!;
            var owned = items.GetItemCount("SPDB2");
            Tap("UIMainUI", "Btn_Queue_Cell");
            Tap("UseSpeedItemUI", "UseBtn");
            Tap("UseSpeedItemsUI", "use");
            WaitFor(() => City.castleLevel == 3);
            Assert.Equal(owned - 1, items.GetItemCount("SPDB2"));
        });
        Play(() => Assert.Equal((3, 0), (City.castleLevel, City.GetBuildQueue("1") is var queue && City.BuildOnUpgrade(queue) ? 1 : 0)));
    }

    /// <summary>Opens a building's screen, begins its next level there and checks the price.</summary>
    private void Begin(string slot, string screen)
    {
        var building = City.GetBuildByIdu(slot)!;
        var price = ZubCityController.GetBuildingCfg(building.GetString("build_id"), building.GetInt("build_lv") + 1)!.GetSubJsonTree("need_res")!;
        var (wood, stone) = (City.SelfRes.GetInt("W"), City.SelfRes.GetInt("S"));
        ZubCityController.ShowBuildUpgradePanel(slot);
        Tap(screen, "UpgradeBtn");
        WaitFor(() => City.BuildingIsInQueue(slot) && !UIMgr.instance.IsUIActive(screen));
        Assert.Equal((wood - price.GetInt("W"), stone - price.GetInt("S")), (City.SelfRes.GetInt("W"), City.SelfRes.GetInt("S")));
    }

    private void Tap(string screen, string name)
    {
        WaitFor(() => Find() != null);
        for (var i = 0; i < 60; i++)
            _window.Step(1 / 60f);
        if (Environment.GetEnvironmentVariable("MOVRA_PICTURES") is { } folder)
            _window.SavePicture(Path.Combine(folder, $"road-{++_pictures}.png"));
        PointerEvents.Current.ClickOn(Find()!);

        SceneObject? Find() =>
            UIMgr.instance.GetUI(screen)?.GetComponentsInChildren<Button>(includeInactive: false).Find(found => found.Name == name)?.Object;
    }

    private void WaitFor(Func<bool> condition)
    {
        var watch = Stopwatch.StartNew();
        for (var last = watch.Elapsed; !condition();)
        {
            Assert.True(watch.Elapsed.TotalSeconds < 60, "it didn't happen in time");
            var now = watch.Elapsed;
            _window.Step((float)(now - last).TotalSeconds);
            last = now;
        }
    }

    /// <summary>Starts server and program, signs the same player in, and ends both in the middle of whatever runs.</summary>
    private void Play(Action play)
    {
        var host = new HostOptions { DataFolder = Path.Combine(_folder, "data") };
        var options = new LoopbackOptions { ContentFolder = Path.Combine(host.ContentFolder, "..", "download"), DatabaseFile = Path.Combine(_folder, "players.db") };
        var server = Task.Run(() => LoopbackServer.StartAsync(options)).Result;
        try
        {
            using (_window = new WindowHost(new WindowOptions { IsHidden = true }, host))
            {
                GlobalManager.Launch(state: null);
                ResourceManager.SetCurrentServerConfig(JsonTree.Parse(server.Configuration.ToJsonString())!);
                LocalizationMgr.instance.Start();
                Finish<object>(GlobalManager.instance.LateInit());
                GlobalManager.instance.userInfo["userID"] = "road";
                Finish<JsonTree>(GlobalManager.requestMgr.Login(new JsonTree()));
                var data = Finish<ReqResult>(GlobalManager.requestMgr.RequestAsync("IndexAction.run", new JsonTree(), showLoading: false))!.res;
                Finish<SceneObject>(ObjectBuilder.CreateMainPlayer(data));
                Finish<object>(GlobalManager.instance.GotoStateAsync("City", new JsonTree()));
                play();
            }
        }
        finally
        {
            server.DisposeAsync().AsTask().Wait();
        }
    }

    private T? Finish<T>(IEnumerator routine) where T : class
    {
        var step = GlobalManager.instance.StartStepRoutine<T>(routine);
        WaitFor(() => step.isOver);
        return step.Value;
    }
}
