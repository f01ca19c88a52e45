/*
 * Drives the debugging tools the way a tester does, through F12, the debug menu, typed words and
 * text commands, with the game running against the test server. The constructor enters the city,
 * switches the debug setting on and only then initialises XLocalDebugger. Most tests open a tool
 * with OpenTool, wait until it has finished, and check that no errors were logged and that global
 * values such as the time scale are back to normal.
 */
using Movra.Engine.Device;
using Movra.Engine.Input;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Debug;

public sealed class DebugToolTests : ServerTest
{
    public DebugToolTests() : base(stage: "mid")
    {
        EnterGame();
        Run<object>(CityMgr.instance.EnterCityAsync(new JsonTree()));
        // `debug_words` assigns a tool to each word that DebugCommands.TryRun accepts.
        SetServerConfig(
            """{"debug":true,"gm_password":"","debug_words":{"overlay":"figures","exceptions":"faults","socket_log":"wire"}}""");
        XLocalDebugger.instance.Init();
    }

    /// <summary>
    /// Evaluated anew on each use, so it includes errors logged up to that moment.
    /// </summary>
    private IEnumerable<string> Errors =>
        Logged.Where(line => line.Kind >= LogSeverity.Error).Select(line => line.Text);

    [Fact]
    public void Debugging_tools_require_the_debug_setting()
    {
        // With the setting off, each way in is tried: the words configured above and an empty one,
        // a text command, the F12 key, showing a screen directly and logging an exception.
        SetServerConfig("""{"debug":false}""");
        Assert.DoesNotContain(["figures", "faults", "wire", ""], DebugCommands.TryRun);
        XLocalDebugger.instance.OnGetSystemProperty("cmd timeScale n 1 timeScale 2");
        Press(Key.F12);
        UIMgr.instance.ShowUI("GMTestUI");
        GlobalManager.LogException(new InvalidOperationException("on purpose"));
        Host.Run(1);
        // The command asked for a time scale of 2, so 1 proves that it was not carried out.
        Assert.Equal((1, false), (Time.Scale, DebugInfo.showDebug));
        Assert.DoesNotContain(["DebugMenuUI", "GMTestUI", "ShowExceptionUI"], UIMgr.instance.IsUIActive);
    }

    [Fact]
    public void The_total_test_passes_and_restores_the_time_scale()
    {
        OpenTool("Total test");
        WaitFor(() => !TestManager.instance.testing, 300);
        Assert.Equal([], Errors.Distinct());
        // The wait above would also end at once if the test had not started; this line in the log
        // proves that it ran.
        Assert.Contains(Logged, line => line.Text == "test findxobject finish");
        Assert.Equal(("ok", "City", 1), (TestManager.instance.testError, Game.currentState!.name, Time.Scale));
    }

    [Theory]
    [InlineData("Forest battle", "combat_test")]
    [InlineData("Mirror battle", "combat_test2")]
    public void A_test_battle_is_fought_and_returns_to_the_city(string toolName, string state)
    {
        OpenTool(toolName);
        WaitFor(() => Game.currentState!.name == state && Game.isBattleStart);
        BattleMgr.instance.SetIsNoGraphics(true);
        // Checks `isStartOK` as well as the name, so the wait goes on until the city has finished
        // starting.
        WaitFor(() => Game.currentState is { name: "City", isStartOK: true });
        Assert.Equal([], Errors.Distinct());
    }

    [Fact]
    public void An_automatic_test_fights_several_battles_and_restores_the_frame_rate()
    {
        var (usualFrameRate, battles) = (Host.Application.TargetFrameRate, new HashSet<BattleContext>());
        DebugTools.CombatTests.AutoTestCombat(2);
        WaitFor(() =>
        {
            // The condition is evaluated repeatedly, but Add returns true only for a battle not
            // seen before, so graphics are switched off once per battle and the set counts the
            // battles.
            if (Game.isBattleStart && battles.Add(Game.currentBattleState!.context!))
                BattleMgr.instance.SetIsNoGraphics(true);
            return !DebugTools.CombatTests.isRunning;
        }, 180);
        // The argument 2 above leads to three battles.
        Assert.Equal((3, usualFrameRate, 1), (battles.Count, Host.Application.TargetFrameRate, Time.Scale));
        Assert.Equal([], Errors.Distinct());
    }

    [Fact]
    public void Commands_with_the_same_number_run_only_once_in_either_format()
    {
        (string Text, float Scale)[] commands =
        [
            ("cmd timeScale n 1 timeScale 2", 2), ("""{"cmd":"timeScale","n":1,"timeScale":3}""", 2),
            ("cmd timeScale n 2 timeScale", 2), (" cmd\ttimeScale\nn  2 timeScale 0.5", 0.5f), ("cmd exception1", 0.5f),
            ("""{"cmd":"timeScale","n":3,"timeScale":1}""", 1),
        ];
        // Number 1 is used up by the first command, so the JSON form with scale 3 is ignored. The
        // command without a value changes nothing and does not use up number 2, so the next one
        // can still set 0.5. Tabs, line breaks and repeated spaces separate words like single
        // spaces.
        foreach (var (text, scale) in commands)
        {
            XLocalDebugger.instance.OnGetSystemProperty(text);
            Assert.Equal(scale, Time.Scale);
        }
        XLocalDebugger.instance.OnGetSystemProperty("cmd monkey count 3");
        WaitFor(() => !MonkeyTest.instance.isRunning);
        Assert.InRange(MonkeyTest.instance.m_succ, 1, 2);
    }

    /// <summary>
    /// In the first row the entered text equals the configured one, but an empty password must not
    /// open the screen.
    /// </summary>
    [Theory]
    [InlineData("", "", false)]
    [InlineData("sesame", "guess", false)]
    [InlineData("sesame", "sesame", true)]
    public void The_game_masters_screen_requires_the_configured_password(string password, string enteredPassword,
        bool isAccepted)
    {
        ResourceManager.SetCurrentServerConfig(JsonTree.Create("gm_password", password));
        OpenTool("GM");
        FindWidget("GMTestUI", "ContainerInput_password").NeedInChildren<TextInput>().Text = enteredPassword;
        Tap("GMTestUI", "btn_ok");
        Assert.Equal(isAccepted, FindWidget("GMTestUI", "ContainerInput").ActiveSelf);
    }

    [Fact]
    public void Saved_socket_logs_hold_no_secrets_and_do_not_overwrite_each_other()
    {
        Assert.True(DebugCommands.TryRun("wire"));
        Tap("ShowWebLogUI", "startLog/toggle");
        GlobalManager.main_actor!.Need<ZubSocketController>()
            .SendMsg(ZubMsgNo.REQ_GATE_USER_LOGIN, JsonTree.Create("access_token", "sesame"));
        // Adds a received message directly to the log, so that removal of the token is checked for
        // incoming data as well as for the login request sent above.
        GlobalManager.main_actor!.Need<ZubSocketController>().log.Add("""get:1 data:{"access_token":"sesame"}""");
        Tap("ShowWebLogUI", "startLog/toggle");
        Tap("ShowWebLogUI", "saveBtn");
        // Saved a second time to see whether a new file is created; the first file must keep its
        // content.
        Tap("ShowWebLogUI", "saveBtn");
        var logs = Directory.GetFiles(Path.Combine(DeviceInfo.Current.DataFolder, "debug")).Select(File.ReadAllText)
            .Order().ToList();
        // Sorting by content puts the empty file first, whatever the files are called. It is empty
        // because the first save has already written the collected lines.
        Assert.Equal((2, ""), (logs.Count, logs[0]));
        Assert.Contains("get:1 ", logs[1]);
        Assert.DoesNotContain("sesame", logs[1]);
        // The login request is left out altogether, while the received message is kept without its
        // token.
        Assert.DoesNotContain($"send:{ZubMsgNo.REQ_GATE_USER_LOGIN}", logs[1]);
    }

    private static void SetServerConfig(string settings) =>
        ResourceManager.SetCurrentServerConfig(JsonTree.Parse(settings)!);

    private SceneObject FindWidget(string screen, string path)
    {
        WaitFor(() => UIMgr.instance.IsUIActive(screen));
        Host.Run(0.5f);
        return UIMgr.instance.FindUI(screen)!.Need(path);
    }

    private void Tap(string screen, string path)
    {
        PointerEvents.Current.ClickOn(FindWidget(screen, path));
        // Runs a frame so that the click has taken effect when the caller goes on.
        Host.RunFrame(0.02f);
    }

    private void Press(Key key)
    {
        InputState.Current.Press(key);
        // The key stays down for one frame, since a press and release between two frames could go
        // unnoticed.
        Host.RunFrame(0.02f);
        InputState.Current.Release(key);
    }

    /// <summary>
    /// Works only while the debug setting is on, because F12 opens no menu otherwise.
    /// </summary>
    private void OpenTool(string toolName)
    {
        Press(Key.F12);
        Tap("DebugMenuUI", toolName);
    }
}
