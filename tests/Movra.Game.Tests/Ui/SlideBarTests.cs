using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class SlideBarTests : WidgetTreeTest
{
    private const string Bar = """<progress width="204" height="20"><sprite name="Foreground"/></progress>""";

    private readonly List<string> _calls = [];

    [Theory]
    [InlineData(true, 10, 0, 0.2f, 1)]
    [InlineData(false, 10, 0, 0.8f, 1)]
    [InlineData(true, 0, 0, 1, 0)]
    [InlineData(false, 30, 60, 0.5333f, 1)]
    [InlineData(true, 30, 60, 0.4667f, 1)]
    [InlineData(false, 0, 60, 1, 1)]
    [InlineData(true, 5, 0, 0, 1, true)]
    [InlineData(false, 864000, 864000, 0, 0)]
    public void Timed_bars_run_to_their_end(bool isForward, int seconds, int totalSeconds, float afterTwoSeconds,
        int expectedCalls,
        bool passesTotal = false)
    {
        var bar = MakeBar<XProgressSlideBar>();
        bar.SetOnFinish(() => _calls.Add("end"));
        if (totalSeconds > 0 || passesTotal)
            bar.StartProgress(seconds, totalSeconds, isForward);
        else
            bar.StartProgress(seconds, isForward);
        Host.Run(2);
        Assert.Equal(afterTwoSeconds, bar.GetSlideValue(), 0.001f);
        Host.Run(29);
        Assert.Equal(expectedCalls, _calls.Count);
        if (seconds > 1000)
            Assert.Equal(31 / 864000f, bar.GetSlideValue(), 1e-7f);
    }

    [Fact]
    public void Timed_bars_pause_and_report_each_second()
    {
        var bar = MakeBar<XProgressSlideBar>("""<label name="BarInfo" text=""/><label name="percent" text=""/>""");
        var barInfo = bar.Object.Need("BarInfo");
        Assert.False(barInfo.ActiveSelf);
        barInfo.SetActive(true);
        bar.SecCallBack(() => _calls.Add("second"));
        bar.StartProgress(4);
        Host.Run(1.1f);
        Assert.Equal(("1/4", "27%"), (ReadText("BarInfo"), ReadText("percent")));
        bar.Paused();
        Host.Run(5);
        bar.FormatBarInfoText((cur, max) => $"{cur} of {max}");
        bar.Play();
        Host.Run(1);
        Assert.Equal("2 of 4", ReadText("BarInfo"));
        Assert.Equal(0.525f, bar.GetSlideValue(), 0.01f);
        bar.SetOnFinish(() => _calls.Add("end"));
        bar.Stop(needCb: true);
        Assert.Equal(["second", "second", "second", "end"], _calls);

        string ReadText(string name) => bar.Object.Need(name).Need<Label>().Text;
    }

    [Fact]
    public void Timed_bars_stay_correct_while_hidden_or_while_the_machine_sleeps()
    {
        // Simulates a game that has been open for weeks.
        Host.Clock.Skip(2_000_000);
        var bar = MakeBar<XProgressSlideBar>();
        bar.StartProgress(100);
        Host.Run(1);
        Host.Clock.Skip(49);
        Host.Run(10);
        Assert.Equal(0.6f, bar.GetSlideValue(), 0.01f);
        bar.Object.SetActive(false);
        Host.Run(20);
        bar.Object.SetActive(true);
        RunFrames();
        Assert.Equal(0.8f, bar.GetSlideValue(), 0.01f);
    }

    [Fact]
    public void Countdown_bars_empty_by_default()
    {
        var bar = MakeBar<XCountDownSlideBar>();
        bar.StartCountDown(4);
        Host.Run(1);
        Assert.Equal(0.75f, bar.GetSlideValue(), 0.01f);
        bar.StartCountDown(0);
        Assert.Equal(0, bar.GetSlideValue());
    }

    [Fact]
    public void Smooth_bars_slide_at_their_speed_or_jump()
    {
        var bar = MakeBar<XSmoothSlideBar>("""<label name="Label" active="false" text=""/>""", """speed="2" """);
        bar.SetTargetValue(0.2f);
        bar.SetTargetValue(1.5f, true);
        Host.Run(0.2f);
        Assert.Equal(0.6f, bar.GetSlideValue(), 0.01f);
        Host.Run(0.3f);
        Assert.Equal((1, SlideBar.STATE.STOP_SLIDE), (bar.GetSlideValue(), bar.m_state));
        bar.SetTargetValue(0, true);
        bar.SetTargetValue(0.7f);
        RunFrames(5);
        Assert.Equal(0.7f, bar.GetSlideValue());
        bar.SetTargetValue(float.NaN, true);
        Host.Run(0.5f);
        Assert.Equal(0, bar.GetSlideValue());
        bar.SetText("7 of 10");
        bar.SetBarColor("red");
        Assert.True(bar.Object.Need("Label").ActiveSelf);
        Assert.Equal("Bar_red", bar.Object.Need("Foreground").Need<Sprite>().Image);

        var circle = Make("""
            <widget>
              <sprite name="Foreground" kind="Filled"/>
              <XSmoothCircleSliderBar/>
            </widget>
            """).Need<XSmoothCircleSliderBar>();
        circle.SetTargetValue(0.5f, true);
        Host.Run(1);
        Assert.Equal(0.5f, circle.Object.NeedInChildren<Sprite>().FillAmount, 0.0001f);
    }

    [Theory]
    [InlineData("0:100 1:200", 250, 10, "150/200", 0.75f, 1)]
    [InlineData("0:100 1:200", 400, 1, "MAX", 1, 1)]
    [InlineData("0:100 1:200", 900, 10, "MAX", 1, 1)]
    [InlineData("0:100 1:200 2:300", 310, 10, "10/300", 10 / 300f, 2)]
    [InlineData("", 5, 10, "MAX", 1, 0)]
    public void Experience_fills_the_bar_level_by_level(string levels, int amount, int max, string text,
        float fraction, int level)
    {
        var bar = MakeBar<XGrowSlideBar>("""<label name="Label" text=""/>""");
        var experienceByLevel = levels.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(row => row.Split(':'))
            .ToDictionary(row => int.Parse(row[0]), row => int.Parse(row[1]));
        bar.SetLevelChangeCallback(parameters => _calls.Add(parameters.GetString("level")));
        bar.SetTargetValue(amount, 0, true, max, experienceByLevel);
        Host.Run(2);
        Assert.Equal((text, fraction, level),
            (bar.Object.Need("Label").Need<Label>().Text, bar.GetSlideValue(), bar.curLevel));
        Assert.Equal(Enumerable.Range(1, level).Select(n => n.ToString()), _calls);

        bar.speed = 5;
        bar.ReduceValue(amount, true);
        Host.Run(4);
        Assert.Equal(levels.Length > 0 ? "0/100" : "MAX", TextOf(bar.Object, "Label"));
    }

    [Fact]
    public void Stacked_bars_empty_one_after_another()
    {
        var layerXml = """
            <widget>
              <progress name="BackBar" width="104" height="9"><sprite/></progress>
              <progress name="ForeBar" width="104" height="9"><sprite/></progress>
            </widget>
            """;
        var bar = Make($"""
            <widget>
              <widget name="Bar">{layerXml}{layerXml}{layerXml}</widget>
              <label name="BarInfo" text=""/>
              <XMultiSmoothSlideBar/>
            </widget>
            """)
            .Need<XMultiSmoothSlideBar>();
        var layers = bar.Object.Need("Bar").Children.ToList();
        bar.SetListenter(e => _calls.Add($"{e.eventName} {e.ps.GetFloat("value")}"));
        bar.ShowBarInfo(true);

        bar.SetTargetValue(1, false, 5);
        Assert.Equal("-- 1/1 1/1 5", DescribeLayers());
        bar.SetTargetValue(0.5f, true, 5);
        RunFrames();
        Assert.Equal("-- 1/1 0/0.98 5", DescribeLayers());
        Host.Run(2.5f);
        Assert.Equal("-- 1/1 0.5/0.5 3", DescribeLayers());
        Assert.Equal(layers[2], bar.Object.Need("Bar").Children[^1]);
        bar.SetTargetValue(0.4f, false, 5);
        Assert.Equal("1/1 1/1 -- 2", DescribeLayers());
        bar.SetTargetValue(0.1f, false, 5);
        Assert.Equal("0.5/0.5 -- -- 1", DescribeLayers());
        Assert.Equal(["progress 0.5"], _calls);
        bar.SetTargetValue(0.9f, true);
        bar.SetTargetValue(0.3f, false);
        RunFrames();
        Assert.Equal(("0.3/0.3 -- -- 1", "progress 0.3"), (DescribeLayers(), _calls[^1]));

        string DescribeLayers() =>
            string.Join(' ',
                layers.Select(child =>
                    child.ActiveSelf ? $"{ReadValue(child, "ForeBar")}/{ReadValue(child, "BackBar")}" : "--"))
                + " " + bar.Object.Need("BarInfo").Need<Label>().Text;

        static float ReadValue(SceneObject parent, string name) =>
            MathF.Round(parent.Need(name).Need<ProgressBar>().Value, 2);
    }

    [Theory]
    [InlineData(10, 105, 500, "105/500 105/500 100/500 90/500")]
    [InlineData(10, 0, 500, "0/500 0/500 end")]
    [InlineData(0, 2, 10, "2/10")]
    public void Fire_reduces_a_buildings_durability_step_by_step(int loss, int hp, int total, string expected)
    {
        var bar = Make("""
            <progress width="104" height="9">
              <sprite name="fore"/>
              <label name="value" text=""/>
              <widget name="burnFx" active="false"/>
              <XBurnSliderBar/>
            </progress>
            """)
            .Need<XBurnSliderBar>();
        bar.StartBurn(loss, hp, total, (left, all) => _calls.Add($"{left}/{all}"), () => _calls.Add("end"));
        _calls.Add(bar.value!.Text);
        Host.Run(2.2f);
        Assert.Equal(expected, string.Join(' ', _calls));
        Assert.True(bar.burnFx!.ActiveSelf);

        bar.SetProgress(hp, total);
        Host.Run(2);
        Assert.Equal($"{hp}/{total}", bar.value.Text);
        Assert.False(bar.burnFx.ActiveSelf);
    }

    private T MakeBar<T>(string children = "", string attributes = "") where T : SlideBar =>
        Make($"<widget>{Bar}{children}<{typeof(T).Name} {attributes}/></widget>").Need<T>();
}
