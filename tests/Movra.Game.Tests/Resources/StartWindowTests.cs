using System.Diagnostics;
using Movra.Engine.Drawing;
using Movra.Engine.Tests.Drawing;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Resources;

public class StartWindowTests
{
    [WindowFact]
    public void Player_can_retry_when_the_server_is_back()
    {
        using var server = new DownloadServer();
        using var window = new WindowHost(new WindowOptions { IsHidden = true });
        server.UseForNextLaunch();
        server.Stop();
        GlobalManager.Launch();
        WaitFor(() => window.Game.Scenes.Find("/Desktop/MessageBox")?.FindDeep("btnList")?.ChildCount == 2);
        window.RunFrame(0.5f);
        TakeScreenshot("box");

        server.Start();
        var retry = window.Game.Scenes.Find("/Desktop/MessageBox")!.Need("btnList").Children[0];
        var viewportPoint = PointerEvents.CameraOf(retry)!.WorldToViewport(retry.Transform.Position);
        PointerEvents.Current.Click(new(viewportPoint.X * 640, viewportPoint.Y * 1024));
        WaitFor(() => UIMgr.instance.IsUIActive("UpdateUI") && ResourceManager.progress > 0.3f);
        window.RunFrame(0.5f);
        TakeScreenshot("progress");
        WaitFor(() => ResourceManager.m_state == ResourceManager.STATE.STARTED);

        void WaitFor(Func<bool> condition)
        {
            var stopwatch = Stopwatch.StartNew();
            while (!condition())
            {
                Assert.True(stopwatch.Elapsed.TotalSeconds < 30, "it didn't happen in time");
                window.RunFrame(0.05f);
            }
        }

        void TakeScreenshot(string name)
        {
            if (Environment.GetEnvironmentVariable("MOVRA_PICTURES") is { } folder)
                window.SaveScreenshot(Path.Combine(folder, $"start-{name}.png"));
        }
    }
}
