/*
 * Checks the components that write a running time into a text: XCountdown and XCountdown3D, which
 * count seconds down or up, XDate, which advances a date, and XClockLabel. The tests build a
 * component, start it, let simulated time pass with Host.Run and then read the text or color of
 * the object it sits on. Callbacks add their names to a shared list, so their order and number can
 * be compared with what is expected.
 */
using Movra.Engine.Drawing;
using Movra.Engine.Tweens;
using Movra.Engine.Widgets;
using Movra.Game.Tests.Core;
using static Movra.Game.XCountdown;

namespace Movra.Game.Tests.Ui;

public class CountdownTests : WidgetTreeTest
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so this list starts empty
    /// every time.
    /// </summary>
    private readonly List<string> _calls = [];

    /// <summary>
    /// 93784 seconds are 1 day, 2 hours, 3 minutes and 4 seconds. Without a day field the hours run
    /// on to 26, whereas M_S simply drops the hours of 3725 seconds. Zero days are left out, and
    /// negative durations count as zero.
    /// </summary>
    [Theory]
    [InlineData(MODE.H_M_S, 3725, "01:02:05")]
    [InlineData(MODE.H_M_S, 93784, "26:03:04")]
    [InlineData(MODE.M_S, 3725, "02:05")]
    [InlineData(MODE.H_M, 3725, "01:02")]
    [InlineData(MODE.D_H_M_S, 93784, "1d 02:03:04")]
    [InlineData(MODE.D_H_M_S, 3725, "01:02:05")]
    [InlineData(MODE.S, 5, "05")]
    [InlineData(MODE.M_S, -5, "00:00")]
    public void Durations_are_formatted_according_to_the_mode(MODE mode, int seconds, string text) =>
        Assert.Equal(text, GetTimeString(mode, seconds, "", ""));

    [Fact]
    public void Text_around_the_time_may_contain_braces()
    {
        // The lone brace in the prefix would make a format string invalid, so the prefix and
        // suffix may only be inserted as values, never become part of the format.
        Assert.Equal("Wall (Ann {x: 00:05!)", GetTimeString(MODE.M_S, 5, "Ann {x: ", "!", "Wall ({0})"));
        Assert.Equal([MODE.M_S, MODE.H_M_S, MODE.H_M_S, MODE.D_H_M_S],
            new[] { 3599, 3600, 86399, 86400 }.Select(GetModeBySeconds));
    }

    [Fact]
    public void Counts_down_in_real_time_and_calls_back_once()
    {
        var countdown = MakeCountdown();
        countdown.StartCountdown(6, RecordCall("end"));
        Assert.Equal(("00:06", XColorTable.BBCodeToColor("636363")), (ReadText(countdown), ReadColor(countdown)));
        // The extra tenth keeps the check clear of the moment when the second changes. Two whole
        // seconds have passed, which leaves 4 of 6.
        Host.Run(2.1f);
        Assert.Equal("00:04", ReadText(countdown));

        // An inactive countdown gets no updates, yet its time must go on: 2.1 + 2 + 1.1 seconds
        // are 5 whole ones, which leaves 1.
        countdown.Object.SetActive(false);
        Host.Run(2);
        countdown.Object.SetActive(true);
        Host.Run(1.1f);
        Assert.Equal(("00:01", 1), (ReadText(countdown), countdown.remainingSeconds));
        Host.Run(3);
        Assert.Equal(("00:00", STATE.OVER), (ReadText(countdown), countdown.m_state));
        Assert.Equal(["end"], _calls);
    }

    [Fact]
    public void Narrow_countdowns_omit_minutes_until_the_last_day()
    {
        var countdown = MakeCountdown();
        countdown.omitsMinutes = true;
        // This is one second more than a day. Two seconds later 86399 are left, and the format
        // changes from days and hours to the full time.
        countdown.StartCountdown(86401, null);
        Assert.Equal("1d 00h", ReadText(countdown));
        Host.Run(2.1f);
        Assert.Equal("23:59:59", ReadText(countdown));
    }

    [Fact]
    public void A_countdown_can_be_restarted_in_its_callback()
    {
        var countdown = MakeCountdown();
        var startSeconds = 10;
        // With no limit given, the callback comes after the first second, and each restart begins
        // one higher: 11, 12, 13. The ending run must not overwrite the state that the restart has
        // just set, or the count would stop at 11.
        countdown.StartIncrease(startSeconds, MODE.M_S, Restart);
        Host.Run(3.1f);
        Assert.Equal((13, "00:13"), (startSeconds, ReadText(countdown)));

        void Restart() => countdown.StartIncrease(++startSeconds, MODE.M_S, Restart);
    }

    [Fact]
    public void Counts_up_to_a_limit()
    {
        var countdown = MakeCountdown();
        countdown.StartIncrease(58, MODE.M_S, RecordCall("full"), 60);
        Host.Run(1.1f);
        Assert.Equal("00:59", ReadText(countdown));
        Host.Run(3);
        // When counting up, remainingSeconds holds the count reached and not what is left, so it
        // stays at the limit of 60.
        Assert.Equal("00:60", $"00:{countdown.remainingSeconds}");
        Assert.Equal(["full"], _calls);
    }

    [Fact]
    public void Counts_up_in_real_time_while_the_game_runs_faster()
    {
        var countdown = MakeCountdown();
        // If the count followed game time, 1.2 seconds would count as 4.8 and pass the limit of 3
        // before the first check.
        Time.Scale = 4;
        countdown.StartIncrease(0, MODE.M_S, RecordCall("full"), 3);
        Host.Run(1.2f);
        Assert.Equal(("00:01", STATE.RUN), (ReadText(countdown), countdown.m_state));
        Host.Run(3);
        Assert.Equal(["full"], _calls);
    }

    [Fact]
    public void Ends_early_at_a_threshold_and_calls_back_at_intervals()
    {
        var countdown = MakeCountdown();
        countdown.StartCountdownSpecialTimer(10, 5, MODE.M_S, RecordCall("free"), 2, RecordCall("tick"));
        Host.Run(10);
        // Ticks come at the start and then every 2 seconds, at 10, 8 and 6 left. The run ends at
        // the threshold of 5, where the text stays.
        Assert.Equal(["tick", "tick", "tick", "free"], _calls);
        Assert.Equal("00:05", ReadText(countdown));

        _calls.Clear();
        countdown.StartCountdownTimer(10, MODE.M_S, 3, () => _calls.Add(countdown.remainingSeconds.ToString()),
            RecordCall("end"));
        // Ticks are due at 10, 7 and 4 seconds left. Stopping after 4 seconds prevents the third
        // one and the end callback.
        Host.Run(4);
        countdown.StopCountDown();
        Host.Run(10);
        Assert.Equal(["10", "7"], _calls);
    }

    [Fact]
    public void Flashes_red_at_the_end_until_the_next_start()
    {
        var countdown = MakeCountdown("""flash="true" keepsColor="true" """);
        countdown.StartCountdown(6, null);
        // With keepsColor the label stays white instead of taking the default 636363 that the
        // plain countdown sets.
        Assert.Equal(Engine.Color.White, ReadColor(countdown));
        Host.Run(1.7f);
        Assert.InRange(ReadColor(countdown).G, 0, 0.9f);
        // Starting again has to undo the half-finished flash, since the label would otherwise keep
        // a reddish color for the whole new run.
        countdown.StartCountdown(60, null);
        Host.Run(0.3f);
        Assert.Equal(Engine.Color.White, ReadColor(countdown));
    }

    [Fact]
    public void Texts_in_the_scene_can_count_down()
    {
        var countdown = new SceneObject().AddComponent<TextMesh>().Object.AddComponent<XCountdown3D>();
        countdown.StartCountdown(90, null);
        Host.Run(1.1f);
        var mesh = countdown.Object.Need<TextMesh>();
        Assert.Equal(("01:29", "FFE5C4"), (mesh.Text, mesh.Color.ToHex()));
    }

    [Fact]
    public void Dates_run_past_their_target_and_call_back()
    {
        var dateLabel = Make("""<label text="?"><XDate/></label>""").Need<XDate>();
        // The target is one second after the start. The date moves on to one second past it and
        // stops there, on February 29 because 2024 is a leap year.
        dateLabel.StartDateTimeIncrease(new(2024, 2, 28, 23, 59, 58), new(2024, 2, 28, 23, 59, 59), RecordCall("end"),
            "Server: {0}",
            "MM-dd HH:mm:ss");
        Host.Run(1.1f);
        Assert.Equal("Server: 02-28 23:59:59", ReadText(dateLabel));
        Host.Run(5);
        Assert.Equal("Server: 02-29 00:00:00", ReadText(dateLabel));
        Assert.Equal(["end"], _calls);
    }

    [Fact]
    public void Countdowns_and_dates_go_on_while_the_machine_sleeps()
    {
        var (countdown, dateLabel) = (MakeCountdown(), Make("""<label text="?"><XDate/></label>""").Need<XDate>());
        countdown.StartCountdown(1000, null);
        dateLabel.StartDateTimeIncrease(new(2024, 2, 28, 12, 0, 0), time_format: "HH:mm:ss");
        // The clock jumps without any frames in between, so adding up frame times would miss these
        // 600 seconds. With the next whole second, 601 have passed: 399 are left, or 06:39.
        Host.Clock.Skip(600);
        Host.Run(1.1f);
        Assert.Equal(("06:39", "12:10:01"), (ReadText(countdown), ReadText(dateLabel)));
    }

    [Fact]
    public void Clocks_show_the_local_time()
    {
        // The clock has to be replaced before the label is made, because the label shows the time
        // at once.
        using var clock = new ManualClock();
        var label = Make("""<label text="?"><XClockLabel/></label>""").Need<Label>();
        Assert.Equal("00:13:20", label.Text);
        clock.Advance(1);
        RunFrames();
        Assert.Equal("00:13:21", label.Text);
    }

    private XCountdown MakeCountdown(string attributes = "") =>
        Make($"""<label text="?"><XCountdown {attributes}/></label>""").Need<XCountdown>();

    private StdCallbackFunc RecordCall(string name) => () => _calls.Add(name);

    private static string ReadText(Component component) => component.Object.Need<Label>().Text;

    private static Color ReadColor(Component component) => component.Object.Need<IHasColor>().Color;
}
