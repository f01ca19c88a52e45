/*
 * Starts the game with a configuration file and checks the frame rate it asks the host for. With
 * AutoFps at 0 the rate stays at -1 throughout; with 1 it switches between 40, taken from the
 * file, and 15.
 */
using Movra.Engine.Preferences;

namespace Movra.Game.Tests.Core;

public class FrameRateTests : GameTest
{
    [Theory]
    [InlineData(0, -1, -1)]
    [InlineData(1, 40, 15)]
    public void The_frame_rate_drops_when_nothing_moves_if_the_player_allows_it(int autoFps, int activeFrameRate,
        int idleFrameRate)
    {
        // The files and the preference must be in place before LateInit runs.
        Files.Add("config/misc.json", """{"max_frame_rate":40,"fixed_interval":0.05}""");
        Files.Add("shadow.xml", "<template/>");
        PreferenceStore.Current.SetInt("AutoFps", autoFps);
        Game.StartRoutine(Game.LateInit());
        Host.Run(0.1f);

        Assert.Equal(0.05f, Host.Clock.FixedStep);
        Assert.Equal(activeFrameRate, Host.Application.TargetFrameRate);
        Game.GotoState("City");
        Assert.Equal(idleFrameRate, Host.Application.TargetFrameRate);
        // Dragging the map counts as activity and raises the rate, and pausing a battle lowers it
        // again.
        BatteryMgr.instance.OnWorldMapDragStart();
        Assert.Equal(activeFrameRate, Host.Application.TargetFrameRate);
        BatteryMgr.instance.OnBattlePause();
        Assert.Equal(idleFrameRate, Host.Application.TargetFrameRate);
        Assert.DoesNotContain(Logged, line => line.Kind >= LogSeverity.Error);
    }
}
