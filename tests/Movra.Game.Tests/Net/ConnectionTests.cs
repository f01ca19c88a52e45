/*
 * Tests how the client measures its connections, picks the fastest and warns the player of a slow
 * one. The tests provoke bad connections with dead URLs, heartbeats that get no reply and a
 * stopped server. Time passes by running the host's frames, so each expectation holds only after
 * enough frames have run.
 */
using Movra.Engine.Tweens;
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.Net;

public class ConnectionTests : ServerTest
{
    private const string DeadHttpUrl = "http://127.0.0.1:1/";
    private const string DeadSocketUrl = "ws://127.0.0.1:1/";

    [Fact]
    public void The_network_check_switches_to_the_fastest_URLs()
    {
        var (http, socket) = (Server.Address.ToString(), ResourceManager.serverConfig.GetString("socket_server_url"));
        var player = EnterGame();
        // Waits for the first requests of the player's controllers, which would fail at the dead URL.
        Host.Run(1);
        WaitFor(() => !GlobalManager.requestMgr.isBusy);
        // The dead URL comes first for HTTP but last for the socket, so the rows read below are
        // dead, live, live, dead. That way neither the first nor the last position can win by
        // chance.
        ResourceManager.serverConfig["server_url"] = new List<string> { DeadHttpUrl, http };
        ResourceManager.InitServerUrl();
        ResourceManager.serverConfig["socket_server_url"] = new List<string> { socket, DeadSocketUrl };
        UINetworkCheck.Show();
        Host.RunFrame(0.01f);
        var screen = UIMgr.instance.GetUI("NetworkCheckUI")!;
        var ok = screen.GetWidget<Button>("OK");
        // The button stays disabled while the measurements run, so waiting for it also makes sure
        // that the rows show their results.
        Assert.False(ok.Enabled);
        WaitFor(() => ok.Enabled);
        var rows = screen.GetComponentsInChildren<XList>().SelectMany(list => list)
            .Select(row => row.GetWidget<Label>("name").Text)
            .ToList();
        Assert.DoesNotContain("ms", rows[0]);
        Assert.Matches(@"\d+ms$", rows[1]);
        Assert.Matches(@"\d+ms$", rows[2]);
        Assert.DoesNotContain("ms", rows[3]);

        EventListener.GetOrAdd(ok.Object).Click!(ok.Object);
        Assert.Equal((http, http), (ResourceManager.serverUrl, NetworkCheckMgr.GetSaveFasterHttpUrl()));
        Assert.True(player.Need<ZubSocketController>().isConnected);
        // Choosing the URLs also sends a setNetworkSpeed request, whose reply arrives some frames
        // after the click.
        WaitFor(() => Logged.Exists(line =>
            line.Text.StartsWith("zub res:") && line.Text.Contains("setNetworkSpeed")
            && line.Text.Contains("\"ok\"")));
    }

    [Fact]
    public void A_lost_ping_counts_as_five_seconds()
    {
        // Loses the reply to each of the three pings. The result is 5000 and not 15000, so it
        // isn't the sum of the three.
        Faults.AddSocketFault(ZubMsgNo.REQ_GATE_HEARTBEAT_1, new Fault.NoReply(), times: 3);
        var speedCheck = new SocketCheckSpeed(ResourceManager.serverConfig.GetString("socket_server_url"));
        var check = Game.StartStepRoutine<JsonTree>(speedCheck.GetPingSpeedAsync(3));
        WaitFor(() => speedCheck.checkSpeedState == CheckSpeedState.SendCheckSpeedMsg);
        // Runs 16 seconds, because three lost pings of five seconds each take 15 if they follow
        // one another.
        Host.Run(16, 0.5f);
        Assert.Equal(5000, check.Value!.GetInt("ping_val"));
    }

    /// <summary>
    /// A delay of -1 marks a failed URL. Of 120, -1, 80 and 80, the smallest valid delay is 80, and
    /// the first of the two equal ones wins with index 2. If all have failed, the result is -1.
    /// </summary>
    [Theory]
    [InlineData(new[] { 120, -1, 80, 80 }, 2)]
    [InlineData(new[] { -1, -1 }, -1)]
    public void URLs_that_failed_are_never_the_fastest(int[] delays, int expected) =>
        Assert.Equal(expected, UINetworkCheck.SelectFastIndex([.. delays]));

    [Fact]
    public void The_indicator_warns_of_a_slow_connection_and_measures_it_more_often()
    {
        Files.Add("UI/Test.xml", """<template><tcpstatus alert="true"/></template>""");
        var player = EnterGame();
        player.Need<ZubSocketController>().saveLog = true;
        // Without replies to heartbeats, no measured ping replaces the delays that the test sets.
        Faults.AddSocketFault(ZubMsgNo.REQ_GATE_HEARTBEAT, new Fault.NoReply(), 100);
        var indicator = GlobalManager.CreateTemplate(GlobalManager.uiRoot, "UI/Test")!;
        var sentBefore = DebugInfo.socket_send.count;

        Assert.Equal(("", false, false), ShowDelay(999));
        // At 1000 ms the delay becomes visible, but flashing and the warning start only above
        // that, at 1001 ms.
        Assert.Equal(("1000 ms xinhao_huang3ge", false, false), ShowDelay(1000));
        Assert.Equal(("1001 ms xinhao_huang3ge", true, true), ShowDelay(1001));
        Assert.Equal(("2999 ms xinhao_hong2ge", true, true), ShowDelay(2999));
        Assert.Equal(1, DebugInfo.socket_send.count - sentBefore);
        Host.Run(4, 0.1f);
        // Four more seconds with a slow connection add two messages to the first one. After the
        // server has stopped, the count must stay at three.
        Assert.Equal(3, DebugInfo.socket_send.count - sentBefore);
        StopServer();
        WaitFor(() => indicator.Need("tcpDisconnect").ActiveSelf);
        // A delay of 100 ms alone would neither flash nor warn, so here both come from the lost
        // connection.
        Assert.Equal(("", true, true), ShowDelay(100));
        Host.Run(4, 0.1f);
        Assert.Equal(3, DebugInfo.socket_send.count - sentBefore);

        (string Shown, bool Flashes, bool Warns) ShowDelay(int delay)
        {
            Game.averageTcpPing = delay;
            Host.Run(0.2f, 0.1f);
            var sprite = indicator.GetWidget<Sprite>("tcpStatus");
            var shown = indicator.Need("tcpContent").ActiveSelf
                ? $"{indicator.GetWidget<Label>("tcpPingValue").Text} {sprite.Image}"
                : "";
            return (shown, sprite.Object.Need<AlphaTween>().Enabled, indicator.Need("alertWg").ActiveSelf);
        }
    }
}
