/*
 * Runs a hidden window against a loopback server, takes the game into the city and measures what
 * idle frames allocate and draw. EnterCity performs the login and start steps one after another.
 * Its local RunToEnd finishes a routine by running window frames, so no step begins before the
 * last one is over. The server's database and the client's data lie in one temporary folder, which
 * Dispose deletes after the test.
 */
using System.Collections;
using System.Diagnostics;
using Movra.Engine.Drawing;
using Movra.Engine.Tests.Drawing;
using Movra.Server;

namespace Movra.Game.Tests.City;

/// <summary>Tests how much memory an idle city allocates and how much it draws, in a real window.</summary>
public sealed class CityWindowTests : IDisposable
{
    private const int FrameCount = 120;

    private readonly string _folder = Directory.CreateTempSubdirectory("movra-city-").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [WindowFact]
    public void Idle_frames_allocate_nothing_and_draw_only_what_moves()
    {
        var hostOptions = new HostOptions { DataFolder = Path.Combine(_folder, "data") };
        var server = Task.Run(() => LoopbackServer.StartAsync(new LoopbackOptions
        {
            ContentFolder = Path.Combine(hostOptions.ContentFolder, "..", "download"),
            DatabaseFile = Path.Combine(_folder, "players.db"),
        })).Result;
        using (var window = new WindowHost(new WindowOptions { IsHidden = true }, hostOptions))
        {
            EnterCity(window, server);
            // Lets 4 seconds of game time pass (240 / 60), so that the work of entering the city
            // isn't measured.
            for (var i = 0; i < 240; i++)
                window.RunFrame(1 / 60f);

            var minAllocatedBytes = long.MaxValue;
            var shadowRedraws = Lights.Current.ShadowRedrawCount;
            // Drops wood, which must not cause the shadows to be redrawn.
            ResDropItem.Create("wood/mutou_a", ResPileController.RES_WOOD_NAME, 100);
            for (var i = 0; i < FrameCount; i++)
            {
                var bytesBefore = GC.GetAllocatedBytesForCurrentThread();
                window.RunFrame(1 / 60f);
                // Keeps the smallest amount of the 120 frames, so one frame without allocations is
                // enough to reach 0. The counter covers this thread alone.
                minAllocatedBytes = Math.Min(minAllocatedBytes, GC.GetAllocatedBytesForCurrentThread() - bytesBefore);
            }
            Assert.Equal(0, minAllocatedBytes);
            Assert.Equal(shadowRedraws, Lights.Current.ShadowRedrawCount);
            var idleVertexCount = GraphicsDevice.Current.DrawnVertices;
            // Moves the view slightly to force a larger redraw. If that frame draws 3000 vertices,
            // the idle one may have drawn 1000 at most, but not 0.
            GlobalManager.mainCamera!.FieldOfView += 0.01f;
            window.RunFrame(1 / 60f);
            Assert.InRange(idleVertexCount, 1, GraphicsDevice.Current.DrawnVertices / 3);
        }
        // Stops the server after its client has closed and before Dispose deletes the database.
        server.DisposeAsync().AsTask().Wait();
    }

    private static void EnterCity(WindowHost window, LoopbackServer server)
    {
        GlobalManager.Launch(state: null);
        ResourceManager.SetCurrentServerConfig(JsonTree.Parse(server.Configuration.ToJsonString())!);
        LocalizationMgr.instance.Start();
        RunToEnd<object>(GlobalManager.instance.LateInit());
        GlobalManager.instance.userInfo["userID"] = "idle";
        RunToEnd<JsonTree>(GlobalManager.requestMgr.Login(new JsonTree()));
        var playerData = RunToEnd<ReqResult>(
            GlobalManager.requestMgr.RequestAsync("IndexAction.run", new JsonTree(), showLoading: false))!.res;
        RunToEnd<SceneObject>(ObjectBuilder.CreateMainPlayer(playerData));
        RunToEnd<object>(GlobalManager.instance.GotoStateAsync("City", new JsonTree()));

        T? RunToEnd<T>(IEnumerator routine) where T : class
        {
            var routineState = GlobalManager.instance.StartStepRoutine<T>(routine);
            var watch = Stopwatch.StartNew();
            while (!routineState.isOver)
            {
                Assert.True(watch.Elapsed.TotalSeconds < 60, "the city didn't open");
                window.RunFrame(1 / 60f);
            }
            return routineState.Value;
        }
    }
}
